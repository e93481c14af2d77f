// A small drawing surface for the game's pictures: paths filled and stroked with soft edges, texts and emoji.
// Coordinates are pixels from the top left (but see Canvas::Grain), y down, run through the canvas's current matrix. Relies on FreeType alone.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace art {

struct Point { double x = 0, y = 0; };

// Straight colour, all parts 0 to 1.
struct Color { float r = 0, g = 0, b = 0, a = 1; };
constexpr Color rgb(unsigned hex, double alpha = 1) {
    return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, float(alpha)};
}
Color mix(Color from, Color to, double share);
inline Color lighter(Color c, double share) { return mix(c, {1, 1, 1, c.a}, share); }
inline Color darker(Color c, double share) { return mix(c, {0.12f, 0.05f, 0.02f, c.a}, share); }

// Maps (x, y) to (a x + c y + x0, b x + d y + y0); the product applies the right one first.
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, x0 = 0, y0 = 0;
    Point operator()(Point p) const { return {a * p.x + c * p.y + x0, b * p.x + d * p.y + y0}; }
    Matrix operator*(const Matrix& m) const;
    Matrix inverse() const;
    double size() const;  // the mean scale, by which widths of strokes grow
    static Matrix move(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static Matrix scale(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    static Matrix scale(double s) { return scale(s, s); }
    static Matrix turn(double degrees);  // clockwise on the picture
};

class Path {
public:
    Path& move(double x, double y);
    Path& line(double x, double y);
    Path& quad(double cx, double cy, double x, double y);
    Path& cubic(double ax, double ay, double bx, double by, double x, double y);
    Path& close();
    Path& add(const Path& other);
    Path on(const Matrix& m) const;

    static Path rect(double x, double y, double w, double h);
    static Path round(double x, double y, double w, double h, double radius);
    static Path ellipse(double cx, double cy, double rx, double ry);
    static Path circle(double cx, double cy, double r) { return ellipse(cx, cy, r, r); }
    static Path polygon(const std::vector<Point>& points);
    static Path lines(const std::vector<Point>& points);  // open
    // A closed, smooth outline through the points.
    static Path blob(const std::vector<Point>& points);
    static Path star(double cx, double cy, double outer, double inner, int rays, double turn = 0);
    // The ground of an n x n footprint: its lower corner, its width; tiles are 128 x 40.
    // A text in the game's font; align 0 left, 0.5 middle, 1 right; y is the base line.
    static Path text(const std::string& utf8, double x, double y, double size, double align = 0.5);

private:
    friend class Canvas;
    struct Node { Point p; char tag; };  // 1 on the curve, 0 conic, 2 cubic, as FreeType has them
    struct Contour { std::vector<Node> nodes; bool closed = false; };
    std::vector<Contour> contours_;
};

// One colour, or a blend between two along a line or outwards from a point.
struct Paint {
    Color from, to;
    Point start, end;
    enum { Plain, Linear, Radial } kind = Plain;
    Paint(Color c) : from(c), to(c) {}
    static Paint down(Color top, Color bottom, double y0, double y1) { return linear(top, bottom, {0, y0}, {0, y1}); }
    static Paint linear(Color a, Color b, Point p, Point q);
    static Paint radial(Color middle, Color edge, Point centre, double radius);
};

class Canvas {
public:
    // While it lives, each canvas made in its thread has so many pixels to a unit, so that whatever draws a picture also
    // draws it finer, and need not know.
    class Grain {
    public:
        explicit Grain(double pixels);
        ~Grain();
        Grain(const Grain&) = delete;
        Grain& operator=(const Grain&) = delete;

    private:
        double before_;
    };

    Canvas(int width, int height);
    int width() const { return unitsWide_; }
    int height() const { return unitsHigh_; }

    void fill(const Path& path, const Paint& paint);
    void stroke(const Path& path, const Paint& paint, double width);
    // Stroke first, then the fill on top: the outline grows outwards only by half its width.
    void outlined(const Path& path, const Paint& paint, Color edge, double width);
    void text(const std::string& utf8, double x, double y, double size, Color color, double align = 0.5);
    void text(const std::string& utf8, double x, double y, double size, Color color, Color edge, double edgeWidth);
    // An ellipse that fades out towards its edge; softness 0 hard to 1 fading from the middle on.
    void soft(double cx, double cy, double rx, double ry, Color color, double softness = 0.35);
    // Another picture through a matrix that maps its units; reduced with an area filter.
    void draw(const Canvas& picture, const Matrix& m, double opacity = 1);
    // An emoji whose longer side is `size`, middle at (cx, cy); never larger than its own pixels on a canvas without a grain.
    void emoji(const std::string& utf8, double cx, double cy, double size, double turn = 0, bool flip = false);
    // The same, standing with its lower edge on y.
    void standing(const std::string& utf8, double cx, double y, double size, bool flip = false);

    void in(const Matrix& m, const std::function<void()>& body);
    void clipped(const Path& path, const std::function<void()>& body);
    void tint(Color color, double share);  // all pixels towards a colour, opacity kept
    void fade(double opacity);
    Canvas trimmed() const;                // without its empty edges

    static Canvas fromPremultiplied(const unsigned char* bgra, int width, int height, int pitch);
    std::string png() const;
    // Straight bytes, first row on top; where nothing is drawn all four are 0, for the game tests touches by that.
    std::vector<std::uint8_t> bytes() const;

private:
    using Mask = std::vector<std::uint8_t>;
    template<class Body> void cover(const Path& path, double strokeWidth, Body body);
    void paint(const Path& path, double strokeWidth, const Paint& paint);

    int unitsWide_, unitsHigh_;
    int width_, height_;         // pixels
    std::vector<float> pixels_;  // premultiplied
    Matrix grain_;               // from units to pixels
    Matrix matrix_;
    Mask clip_;
};

// The emoji as it lies in the font, without its empty edges.
const Canvas& emojiPicture(const std::string& utf8);

// The game's font, which the pictures use too.
std::string fontFile();

}
