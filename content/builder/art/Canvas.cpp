/*
 * Draws shapes, text and emoji into buffers of float RGBA whose colours are already multiplied by
 * their alpha, and turns the result into PNG bytes. A Path holds contours in drawing units; fills
 * and strokes go through paint() to cover(), which maps them by the current matrix, has FreeType
 * work out the coverage and hands each touched pixel to a blending body. Finished canvases, emoji
 * among them, are laid on others by draw(). The matrix and the clip mask hold for the length of a
 * callback, while the grain must be set before a Canvas is made, for its constructor reads it.
 * Fonts belong to one thread; emoji pictures are shared between threads under a lock.
 */
#include "Canvas.h"
#include "engine/Limits.h"
#include "engine/Utf8.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <png.h>
#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace art {

namespace {

constexpr const char* TEXT_FONT = "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf";
constexpr const char* EMOJI_FONT = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";

// FreeType's objects must not be shared between threads, so each thread has its own.
struct Fonts {
    FT_Library library = nullptr;
    FT_Face text = nullptr, emoji = nullptr;
    FT_Stroker stroker = nullptr;
    // FreeType returns zero for success, so the first call that fails ends the chain and throws.
    // The emoji font is set to its first stored bitmap size; emoji() does the scaling later.
    Fonts() {
        if (FT_Init_FreeType(&library) || FT_New_Face(library, TEXT_FONT, 0, &text) ||
            FT_New_Face(library, EMOJI_FONT, 0, &emoji) || FT_Select_Size(emoji, 0) || FT_Stroker_New(library, &stroker))
            throw std::runtime_error("the fonts Quicksand and Noto Color Emoji are needed to draw the pictures");
    }
    // The stroker goes first because it was made from the library. Closing the library also frees
    // both faces, so they need no call of their own.
    ~Fonts() {
        FT_Stroker_Done(stroker);
        FT_Done_FreeType(library);
    }
    Fonts(const Fonts&) = delete;
    Fonts& operator=(const Fonts&) = delete;
    // Built at the first call on each thread, so a missing font shows itself there and not at
    // program start.
    static Fonts& mine() {
        thread_local Fonts fonts;
        return fonts;
    }
};

// FreeType's outlines count in 64ths of a pixel: 1.5 becomes 96.
FT_Pos fixed(double v) { return std::lround(v * 64); }

// Newer versions of FreeType have these without a sign.
using Tag = std::remove_pointer_t<decltype(FT_Outline::tags)>;
using End = std::remove_pointer_t<decltype(FT_Outline::contours)>;

}

// A share of 0 gives `from`, 1 gives `to`. It is not clamped here, so the caller must keep it in
// range, as paint() does.
Color mix(Color from, Color to, double share) {
    const auto t = static_cast<float>(share);
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t, from.a + (to.a - from.a) * t};
}

// The product applies `m` first and this matrix second. That is why the shift of `m` is itself
// sent through this matrix, and why in() and draw() put the inner matrix on the right.
Matrix Matrix::operator*(const Matrix& m) const {
    const Point o = (*this)({m.x0, m.y0});
    return {a * m.a + c * m.b, b * m.a + d * m.b, a * m.c + c * m.d, b * m.c + d * m.d, o.x, o.y};
}

// Turns back the linear part, then sends the old shift through it and negates it: a scale of 2
// with a shift of 10 becomes a scale of 0.5 with a shift of -5. The determinant must not be zero,
// so a matrix that flattens a side to nothing has no inverse.
Matrix Matrix::inverse() const {
    const double det = a * d - b * c;
    const Matrix turned{d / det, -b / det, -c / det, a / det, 0, 0};
    const Point o = turned({x0, y0});
    return {turned.a, turned.b, turned.c, turned.d, -o.x, -o.y};
}

// The mean scale, as the root of the change in area: 2 across and 8 down give 4. Mirroring makes
// the determinant negative, hence the abs.
double Matrix::size() const { return std::sqrt(std::abs(a * d - b * c)); }

// Since y grows downwards on a canvas, positive degrees turn clockwise: 90 takes (1, 0) to (0, 1).
Matrix Matrix::turn(double degrees) {
    const double r = degrees * M_PI / 180;
    return {std::cos(r), std::sin(r), -std::sin(r), std::cos(r), 0, 0};
}

// Starts a new, open contour. line(), quad(), cubic() and close() work on the last contour, so a
// move() has to come before them. The tags are FreeType's: 1 is a point on the curve, 0 a
// quadratic control point, 2 a cubic one.
Path& Path::move(double x, double y) {
    contours_.push_back({{{{x, y}, 1}}, false});
    return *this;
}
Path& Path::line(double x, double y) {
    contours_.back().nodes.push_back({{x, y}, 1});
    return *this;
}
Path& Path::quad(double cx, double cy, double x, double y) {
    contours_.back().nodes.push_back({{cx, cy}, 0});
    return line(x, y);
}
Path& Path::cubic(double ax, double ay, double bx, double by, double x, double y) {
    contours_.back().nodes.push_back({{ax, ay}, 2});
    contours_.back().nodes.push_back({{bx, by}, 2});
    return line(x, y);
}
// FreeType joins the last point to the first by itself, so an end point that repeats the start is
// dropped. A control point at the end stays, for it shapes the closing curve.
Path& Path::close() {
    auto& contour = contours_.back();
    contour.closed = true;
    const Point first = contour.nodes.front().p, last = contour.nodes.back().p;
    if (contour.nodes.size() > 1 && contour.nodes.back().tag == 1 && std::hypot(first.x - last.x, first.y - last.y) < 1e-6)
        contour.nodes.pop_back();
    return *this;
}
Path& Path::add(const Path& other) {
    contours_.insert(contours_.end(), other.contours_.begin(), other.contours_.end());
    return *this;
}
// Control points are mapped like all others, which is exact for curves under such a matrix. The
// original path is left as it was.
Path Path::on(const Matrix& m) const {
    Path out = *this;
    for (auto& contour : out.contours_)
        for (auto& node : contour.nodes) node.p = m(node.p);
    return out;
}

Path Path::rect(double x, double y, double w, double h) { return polygon({{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}}); }

// The radius is cut to half the shorter side, so a 20 x 10 box asked for 8 gets 5. The factor
// 0.4477 is 1 - 0.5523, the usual cubic approximation of a quarter circle, measured here from the
// corner.
Path Path::round(double x, double y, double w, double h, double radius) {
    const double r = std::min({radius, w / 2, h / 2}), k = r * 0.4477;
    Path p;
    return p.move(x + r, y).line(x + w - r, y).cubic(x + w - k, y, x + w, y + k, x + w, y + r)
        .line(x + w, y + h - r).cubic(x + w, y + h - k, x + w - k, y + h, x + w - r, y + h)
        .line(x + r, y + h).cubic(x + k, y + h, x, y + h - k, x, y + h - r)
        .line(x, y + r).cubic(x, y + k, x + k, y, x + r, y).close();
}

Path Path::ellipse(double cx, double cy, double rx, double ry) {
    const double kx = rx * 0.5523, ky = ry * 0.5523;
    Path p;
    return p.move(cx + rx, cy).cubic(cx + rx, cy + ky, cx + kx, cy + ry, cx, cy + ry)
        .cubic(cx - kx, cy + ry, cx - rx, cy + ky, cx - rx, cy).cubic(cx - rx, cy - ky, cx - kx, cy - ry, cx, cy - ry)
        .cubic(cx + kx, cy - ry, cx + rx, cy - ky, cx + rx, cy).close();
}

Path Path::polygon(const std::vector<Point>& points) { return lines(points).close(); }

// The contour stays open, so a stroke gets two round ends; polygon() closes it. At least one point
// is needed.
Path Path::lines(const std::vector<Point>& points) {
    Path p;
    p.move(points.front().x, points.front().y);
    for (std::size_t i = 1; i < points.size(); ++i) p.line(points[i].x, points[i].y);
    return p;
}

// A smooth closed curve through all the points. The handles at a point follow the line between its
// two neighbours, a sixth of that distance long. For the square (0,0), (6,0), (6,6), (0,6) the
// first piece has its handles at (1,-1) and (5,-1), so the side bulges outwards.
Path Path::blob(const std::vector<Point>& points) {
    const std::size_t n = points.size();
    const auto at = [&](std::size_t i) { return points[i % n]; };
    Path p;
    p.move(at(0).x, at(0).y);
    for (std::size_t i = 0; i < n; ++i) {
        // Adding n before taking 1 keeps the unsigned index from wrapping below zero at i = 0. The
        // last piece ends on the first point again, which close() then removes.
        const Point before = at(i + n - 1), a = at(i), b = at(i + 1), after = at(i + 2);
        p.cubic(a.x + (b.x - before.x) / 6, a.y + (b.y - before.y) / 6, b.x - (after.x - a.x) / 6, b.y - (after.y - a.y) / 6, b.x, b.y);
    }
    return p.close();
}

Path Path::star(double cx, double cy, double outer, double inner, int rays, double turn) {
    std::vector<Point> points;
    for (int i = 0; i < rays * 2; ++i) {
        // The -90 makes the first ray point up. Tips and notches alternate: five rays give ten
        // points, 36 degrees apart.
        const double angle = (turn - 90 + i * 180.0 / rays) * M_PI / 180, r = i % 2 ? inner : outer;
        points.push_back({cx + r * std::cos(angle), cy + r * std::sin(angle)});
    }
    return polygon(points);
}

Path Path::text(const std::string& utf8, double x, double y, double size, double align) {
    FT_Face face = Fonts::mine().text;
    // At 72 dpi a point is a pixel, so `size` counts directly in drawing units. Hinting is off
    // below because the matrix may still scale or turn the outline.
    FT_Set_Char_Size(face, 0, fixed(size), 72, 72);
    Path out;
    double pen = 0;
    for (std::size_t at = 0; at < utf8.size();) {
        // A character that fails to load is left out and takes no width. The loop has no step of
        // its own and relies on take() to move `at` on.
        if (FT_Load_Char(face, Utf8::take(utf8, at), FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING)) continue;
        const FT_Outline& o = face->glyph->outline;
        // The point index runs on from contour to contour, since FreeType stores for each one the
        // index of its last point in the whole glyph.
        for (int contour = 0, i = 0; contour < o.n_contours; ++contour) {
            Contour c{{}, true};
            for (; i <= o.contours[contour]; ++i)
                c.nodes.push_back(
                    {{pen + double(o.points[i].x) / 64, -double(o.points[i].y) / 64}, static_cast<char>(FT_CURVE_TAG(o.tags[i]))});
            out.contours_.push_back(std::move(c));
        }
        pen += double(face->glyph->linearHoriAdvance) / 65536;
    }
    // `pen` now holds the whole width, summed from unhinted advances in 16.16 fixed point.
    return out.on(Matrix::move(x - pen * align, y));
}

Paint Paint::linear(Color a, Color b, Point p, Point q) {
    Paint paint(a);
    paint.to = b, paint.start = p, paint.end = q, paint.kind = Linear;
    return paint;
}

// The radius is kept as a point on the rim. It thus passes through the matrix with the centre, and
// paint() gets the radius in pixels as the distance between the two.
Paint Paint::radial(Color middle, Color edge, Point centre, double radius) {
    Paint paint = linear(middle, edge, centre, {centre.x + radius, centre.y});
    paint.kind = Radial;
    return paint;
}

// Pixels per drawing unit for canvases made from now on, on this thread only. Canvases that exist
// already keep their own.
static thread_local double grainNow = 1;

// The old value comes back at the end of the scope, so these objects can be nested.
Canvas::Grain::Grain(double pixels) : before_(std::exchange(grainNow, pixels)) {}
Canvas::Grain::~Grain() { grainNow = before_; }

// The pixel sides are rounded, and the grain is then taken from the rounded sides so that the
// units fill the canvas exactly: 5 units at 1.5 make 8 pixels and a grain of 1.6. The members must
// be declared in an order that has the sizes before the pixels and the grain, and the grain before
// the matrix.
Canvas::Canvas(int width, int height)
    : unitsWide_(width), unitsHigh_(height), width_(int(std::lround(width * grainNow))), height_(int(std::lround(height * grainNow))),
      pixels_(std::size_t(width_) * height_ * 4), grain_(Matrix::scale(double(width_) / width, double(height_) / height)), matrix_(grain_) {
}

// Calls body(x, y, coverage 0 to 1) for every pixel that the path, or its stroke, touches.
template<class Body> void Canvas::cover(const Path& path, double strokeWidth, Body body) {
    Fonts& fonts = Fonts::mine();
    // All contours are gathered into one outline before rasterising, so the body runs at most once
    // for a pixel and overlapping parts of one path are not blended twice.
    std::vector<FT_Vector> points;
    std::vector<Tag> tags;
    std::vector<End> ends;
    // The flags of 0 choose the non-zero winding rule: an inner contour cuts a hole only if it
    // runs against the outer one.
    const auto outlineOf = [](auto& p, auto& t, auto& e) {
        return FT_Outline{static_cast<End>(e.size()), static_cast<End>(p.size()), p.data(), t.data(), e.data(), 0};
    };
    const auto append = [&](const Path::Contour& contour, auto& p, auto& t, auto& e) {
        for (const auto& node : contour.nodes) {
            const Point q = matrix_(node.p);
            // FreeType's y axis points up, so the height is turned round here; `top` below turns
            // it back.
            p.push_back({fixed(q.x), fixed(height_ - q.y)});
            t.push_back(node.tag);
        }
        e.push_back(static_cast<End>(p.size() - 1));
    };
    // FreeType wants the radius, hence the half: a width of 3 under a scale of 2 gives 3 pixels.
    // Under uneven scaling the line takes the mean scale and keeps one width all along.
    if (strokeWidth > 0)
        FT_Stroker_Set(fonts.stroker, fixed(strokeWidth * matrix_.size() / 2), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    for (const auto& contour : path.contours_) {
        if (strokeWidth <= 0) {
            append(contour, points, tags, ends);
            continue;
        }
        std::vector<FT_Vector> linePoints;
        std::vector<Tag> lineTags;
        std::vector<End> lineEnds;
        append(contour, linePoints, lineTags, lineEnds);
        FT_Outline line = outlineOf(linePoints, lineTags, lineEnds);
        if (FT_Stroker_ParseOutline(fonts.stroker, &line, !contour.closed)) continue;
        FT_UInt pointCount = 0, contourCount = 0;
        FT_Stroker_GetCounts(fonts.stroker, &pointCount, &contourCount);
        // `all` takes the old counts before the arrays grow. Its pointers are renewed after that,
        // because resizing may move the arrays.
        FT_Outline all = outlineOf(points, tags, ends);  // the exporter appends behind these counts
        points.resize(points.size() + pointCount), tags.resize(points.size()), ends.resize(ends.size() + contourCount);
        all.points = points.data(), all.tags = tags.data(), all.contours = ends.data();
        FT_Stroker_Export(fonts.stroker, &all);
    }
    FT_Outline outline = outlineOf(points, tags, ends);
    if (points.empty()) return;
    FT_BBox box;
    // The control box also takes in control points off the curve, so it may be larger than the
    // shape but not smaller.
    FT_Outline_Get_CBox(&outline, &box);
    // From 64ths to whole pixels, outwards: an edge at 70 becomes 1 on the low side and 2 on the
    // high side. The canvas limits the box, and a path wholly outside ends below.
    const int left = std::max(0, int(box.xMin >> 6)), right = std::min(width_, int((box.xMax + 63) >> 6));
    const int low = std::max(0, int(box.yMin >> 6)), high = std::min(height_, int((box.yMax + 63) >> 6));
    if (left >= right || low >= high) return;
    // Moves the corner of the box to the origin, so that the bitmap need only be as large as the
    // visible part.
    FT_Outline_Translate(&outline, -left * 64, -low * 64);
    const int w = right - left, h = high - low;
    std::vector<unsigned char> grey(std::size_t(w) * h);
    FT_Bitmap bitmap{};
    bitmap.rows = h, bitmap.width = w, bitmap.pitch = w, bitmap.buffer = grey.data(), bitmap.num_grays = 256,
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Get_Bitmap(fonts.library, &outline, &bitmap);
    // With a positive pitch the first bitmap row is the upper one. On a canvas 100 high, a box
    // from 20 to 30 counted from below starts at row 70.
    const int top = height_ - high;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            if (const auto value = grey[std::size_t(y) * w + x]) body(left + x, top + y, value / 255.0f);
}

void Canvas::paint(const Path& path, double strokeWidth, const Paint& paint) {
    // The gradient's points go through the same matrix as the shape, so the colours move and turn
    // with it. The lower limit on `square` avoids a division by zero when both points fall
    // together.
    const Point p = matrix_(paint.start), q = matrix_(paint.end);
    const double dx = q.x - p.x, dy = q.y - p.y, square = std::max(1e-9, dx * dx + dy * dy);
    cover(path, strokeWidth, [&](int x, int y, float share) {
        Color c = paint.from;
        if (paint.kind != Paint::Plain) {
            // Measured from the middle of the pixel. For a linear run from 0 to 10, pixel 4 gives
            // 0.45; for a radial one, t is the distance over the radius. Beyond the ends the end
            // colours go on.
            const double px = x + 0.5 - p.x, py = y + 0.5 - p.y;
            const double t = paint.kind == Paint::Linear ? (px * dx + py * dy) / square : std::sqrt((px * px + py * py) / square);
            c = mix(paint.from, paint.to, std::clamp(t, 0.0, 1.0));
        }
        const std::size_t i = std::size_t(y) * width_ + x;
        // An empty mask means that nothing is clipped.
        const float a = c.a * share * (clip_.empty() ? 1 : float(clip_[i]) / 255);
        float* pixel = &pixels_[i * 4];
        // The 1 in the fourth place lets alpha follow the same formula as the colours: half opaque
        // over half opaque gives 0.75.
        const float parts[] = {c.r, c.g, c.b, 1};
        for (int k = 0; k < 4; ++k) pixel[k] = parts[k] * a + pixel[k] * (1 - a);
    });
}

void Canvas::fill(const Path& path, const Paint& colour) { paint(path, 0, colour); }
void Canvas::stroke(const Path& path, const Paint& colour, double width) { paint(path, width, colour); }

// The edge comes first, so an opaque fill hides its inner half and only half the width shows.
void Canvas::outlined(const Path& path, const Paint& colour, Color edge, double width) {
    stroke(path, edge, width);
    fill(path, colour);
}

void Canvas::text(const std::string& utf8, double x, double y, double size, Color color, double align) {
    fill(Path::text(utf8, x, y, size, align), color);
}

// Doubled because of that hidden half: an edgeWidth of 2 shows 2 units outside the letters.
void Canvas::text(const std::string& utf8, double x, double y, double size, Color color, Color edge, double edgeWidth) {
    outlined(Path::text(utf8, x, y, size), color, edge, edgeWidth * 2);
}

void Canvas::soft(double cx, double cy, double rx, double ry, Color color, double softness) {
    // Rings one upon the other add up to the fade, in steps too small to be seen; each is one more towards the full colour.
    const int steps = softness <= 0 ? 1 : std::clamp(int(softness * std::max(rx, ry) * matrix_.size() / 4), 8, 28);
    // The opacity of one ring, chosen so that all of them together reach color.a. For 0.5 in 8
    // steps each has about 0.083, and 0.917 to the power of 8 leaves 0.5.
    const double each = 1 - std::pow(1 - color.a, 1.0 / steps);
    for (int i = 0; i < steps; ++i) {
        const double grow = 1 - softness * i / steps;
        fill(Path::ellipse(cx, cy, rx * grow, ry * grow), Color{color.r, color.g, color.b, float(each)});
    }
}

void Canvas::draw(const Canvas& picture, const Matrix& m, double opacity) {
    // Leads from the picture's pixels to its units, through `m` and on to the pixels of this
    // canvas. `back` is what the loop uses: it asks for each target pixel where it lies in the
    // picture, so no gaps appear.
    const Matrix total = matrix_ * m * picture.grain_.inverse(), back = total.inverse();
    double left = 1e9, right = -1e9, top = 1e9, bottom = -1e9;
    for (const Point corner : {Point{0, 0}, Point{double(picture.width_), 0}, Point{0, double(picture.height_)},
             Point{double(picture.width_), double(picture.height_)}}) {
        const Point p = total(corner);
        left = std::min(left, p.x), right = std::max(right, p.x), top = std::min(top, p.y), bottom = std::max(bottom, p.y);
    }
    // The smaller the picture is drawn, the more samples a pixel needs to miss no detail: 2 x 2 at
    // full size, 4 x 4 at half, 8 x 8 at most.
    const int samples = std::clamp(int(std::ceil(1.6 / total.size())), 2, 8);
    const int x0 = std::max(0, int(std::floor(left))), x1 = std::min(width_, int(std::ceil(right)));
    for (int y = std::max(0, int(std::floor(top))); y < std::min(height_, int(std::ceil(bottom))); ++y)
        for (int x = x0; x < x1; ++x) {
            float sum[4] = {};
            for (int sy = 0; sy < samples; ++sy)
                for (int sx = 0; sx < samples; ++sx) {
                    const Point p = back({x + (sx + 0.5) / samples, y + (sy + 0.5) / samples});
                    // Pixel values sit at pixel middles, so half a pixel is taken off before the
                    // four neighbours are found.
                    const double u = p.x - 0.5, v = p.y - 0.5;
                    const int iu = int(std::floor(u)), iv = int(std::floor(v));
                    const auto fu = float(u - iu), fv = float(v - iv);
                    for (int k = 0; k < 4; ++k) {
                        // Bit 0 of k chooses the column and bit 1 the row. Neighbours outside the
                        // picture count as transparent, which softens its edges.
                        const int px = iu + (k & 1), py = iv + (k >> 1);
                        if (px < 0 || py < 0 || px >= picture.width_ || py >= picture.height_) continue;
                        const float weight = (k & 1 ? fu : 1 - fu) * (k >> 1 ? fv : 1 - fv);
                        const float* source = &picture.pixels_[(std::size_t(py) * picture.width_ + px) * 4];
                        for (int part = 0; part < 4; ++part) sum[part] += source[part] * weight;
                    }
                }
            const std::size_t i = std::size_t(y) * width_ + x;
            // Averages the samples. Plain sums are right only because the colours carry their
            // alpha; otherwise transparent pixels would darken the edges.
            const float share = float(opacity) / float(samples * samples) * (clip_.empty() ? 1 : float(clip_[i]) / 255);
            const float keep = 1 - sum[3] * share;
            for (int part = 0; part < 4; ++part) pixels_[i * 4 + part] = sum[part] * share + pixels_[i * 4 + part] * keep;
        }
}

void Canvas::emoji(const std::string& utf8, double cx, double cy, double size, double turn, bool flip) {
    const Canvas& picture = emojiPicture(utf8);
    // The first limit keeps the picture from growing beyond its own size in canvas units, even
    // inside a scaled in(). Under a doubled matrix, a picture 128 wide asked for 200 gets 0.5, not
    // 1.5625, and ends up 128 wide.
    const double scale = std::min(grain_.size() / matrix_.size(), size / std::max(picture.width(), picture.height()));
    // Read from the right: the picture's middle goes to the origin, then it is scaled or mirrored,
    // turned, and moved into place.
    draw(picture, Matrix::move(cx, cy) * Matrix::turn(turn) * Matrix::scale(flip ? -scale : scale, scale) *
                      Matrix::move(-picture.width() / 2.0, -picture.height() / 2.0));
}

void Canvas::standing(const std::string& utf8, double cx, double y, double size, bool flip) {
    const Canvas& picture = emojiPicture(utf8);
    // Must stay the same formula as in emoji(), for the height it gives decides where the middle
    // goes; otherwise the picture would float above y or sink below it.
    const double scale = std::min(grain_.size() / matrix_.size(), size / std::max(picture.width(), picture.height()));
    emoji(utf8, cx, y - picture.height() * scale / 2, size, 0, flip);
}

void Canvas::in(const Matrix& m, const std::function<void()>& body) {
    const Matrix before = matrix_;
    matrix_ = matrix_ * m;
    body();
    matrix_ = before;
}

void Canvas::clipped(const Path& path, const std::function<void()>& body) {
    // The new mask starts at zero, so whatever the path does not touch is shut, and an empty path
    // shuts everything. Nested clips multiply: 128 under a coverage of 0.5 leaves 64.
    Mask before = clip_, now(std::size_t(width_) * height_);
    cover(path, 0, [&](int x, int y, float share) {
        const std::size_t i = std::size_t(y) * width_ + x;
        now[i] = std::uint8_t(std::lround(share * (before.empty() ? 255 : before[i])));
    });
    clip_ = std::move(now);
    body();
    clip_ = std::move(before);
}

// The target colour is multiplied by the pixel's alpha, so the shape stays and clear pixels remain
// clear. With alpha 0.5, a red of 0.2 tinted halfway to 1 becomes 0.35. The clip mask plays no
// part here.
void Canvas::tint(Color color, double share) {
    const float parts[] = {color.r, color.g, color.b};
    for (std::size_t i = 0; i < pixels_.size(); i += 4)
        for (int k = 0; k < 3; ++k) pixels_[i + k] += (parts[k] * pixels_[i + 3] - pixels_[i + k]) * float(share);
}

// Colours shrink along with alpha, as they are stored multiplied by it.
void Canvas::fade(double opacity) {
    for (float& part : pixels_) part *= float(opacity);
}

Canvas Canvas::trimmed() const {
    int left = width_, right = 0, top = height_, bottom = 0;
    for (int y = 0; y < height_; ++y)
        for (int x = 0; x < width_; ++x)
            if (pixels_[(std::size_t(y) * width_ + x) * 4 + 3] > 0.03f)
                left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), bottom = std::max(bottom, y + 1);
    if (left >= right) return Canvas(1, 1);
    // Gives `out` the grain of this canvas, whatever is set at the moment, so that rows can be
    // copied without resampling.
    const Grain same(grain_.a);
    const Matrix units = grain_.inverse();
    // The cut is widened to whole units. At a grain of 2, ink in pixels 5 to 11 spans 2.5 to 6
    // units, so the result starts at unit 2, which is pixel 4, and is 4 units wide.
    const int x = int(units.a * left), y = int(units.d * top);
    Canvas out(int(std::ceil(units.a * right)) - x, int(std::ceil(units.d * bottom)) - y);
    const int x0 = int(std::lround(grain_.a * x)), y0 = int(std::lround(grain_.d * y));
    // Rounding outwards may reach past the source, so the copy stops at its edge and the rest
    // stays clear.
    const int wide = std::min(out.width_, width_ - x0), high = std::min(out.height_, height_ - y0);
    for (int row = 0; row < high; ++row)
        std::copy_n(
            &pixels_[(std::size_t(y0 + row) * width_ + x0) * 4], std::size_t(wide) * 4, &out.pixels_[std::size_t(row) * out.width_ * 4]);
    return out;
}

std::string fontFile() {
    // A file that cannot be opened reads as empty, so the one check below covers both cases.
    std::ifstream file(TEXT_FONT, std::ios::binary);
    std::string bytes{std::istreambuf_iterator<char>(file), {}};
    if (bytes.empty()) throw std::runtime_error(std::string("unreadable: ") + TEXT_FONT);
    return bytes;
}

std::vector<std::uint8_t> Canvas::bytes() const {
    std::vector<std::uint8_t> out(pixels_.size());
    for (std::size_t i = 0; i < pixels_.size(); i += 4) {
        // Divides the alpha out again, since PNG stores plain colours: alpha 0.5 with a red of
        // 0.25 gives 128 for both. Pixels whose alpha rounds to 0 stay all zero, which also avoids
        // dividing by zero.
        const long alpha = std::lround(std::clamp(pixels_[i + 3], 0.0f, 1.0f) * 255);
        if (alpha == 0) continue;
        for (int k = 0; k < 3; ++k) out[i + k] = std::uint8_t(std::lround(std::clamp(pixels_[i + k] / pixels_[i + 3], 0.0f, 1.0f) * 255));
        out[i + 3] = std::uint8_t(alpha);
    }
    return out;
}

std::string Canvas::png() const {
    if (width_ > Limits::PICTURE || height_ > Limits::PICTURE)
        throw std::runtime_error("a picture of " + std::to_string(width_) + " x " + std::to_string(height_) +
            " pixels, while some phones take none with a side above " + std::to_string(Limits::PICTURE));
    const std::vector<std::uint8_t> data = bytes();
    std::string out;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    // libpng hands over the file piece by piece, and each piece is appended to `out`, which must
    // outlive the writing.
    png_set_write_fn(png, &out, [](png_structp p, png_bytep bytes, std::size_t count) {
        static_cast<std::string*>(png_get_io_ptr(p))->append(reinterpret_cast<const char*>(bytes), count);
    }, nullptr);
    png_set_IHDR(
        png, info, width_, height_, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    for (int y = 0; y < height_; ++y) png_write_row(png, &data[std::size_t(y) * width_ * 4]);
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
    return out;
}

// Draws each emoji once and keeps it. The reference stays good while the map grows, as the canvas
// has its own allocation and no entry is removed. The lock also covers the drawing, so other
// threads wait for it.
const Canvas& emojiPicture(const std::string& utf8) {
    static std::mutex mutex;
    static std::map<std::string, std::unique_ptr<Canvas>> known;
    const std::lock_guard lock(mutex);
    // This makes an empty entry at once. If the drawing throws, the entry stays empty and the next
    // call tries again.
    auto& picture = known[utf8];
    if (picture) return *picture;
    // The kept picture serves canvases of any grain, so it must not depend on the one set by the
    // first caller.
    const Canvas::Grain own(1);
    FT_Face face = Fonts::mine().emoji;
    std::size_t at = 0;
    // Only the first character of the string is looked up; the rest is ignored. Glyph 0 means that
    // the font lacks it.
    const FT_UInt glyph = utf8.empty() ? 0 : FT_Get_Char_Index(face, Utf8::take(utf8, at));
    if (!glyph || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) || face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA)
        throw std::runtime_error(
            utf8.empty() ? "\"picture\" is empty, and it has no drawing of its own" : "no emoji picture for '" + utf8 + "'");
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    // The bitmap belongs to the face and is replaced by the next glyph loaded, so its pixels are
    // copied now.
    picture =
        std::make_unique<Canvas>(Canvas::fromPremultiplied(bitmap.buffer, int(bitmap.width), int(bitmap.rows), bitmap.pitch).trimmed());
    return *picture;
}

// Only the order of the colours and their range change, for the source carries its alpha in the
// colours too. A grain of 1 must be in force, as the pixel index counts with `width` itself. The
// pitch is in bytes and may exceed four times the width.
Canvas Canvas::fromPremultiplied(const unsigned char* bgra, int width, int height, int pitch) {
    Canvas out(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const unsigned char* source = bgra + std::ptrdiff_t(y) * pitch + x * 4;
            float* pixel = &out.pixels_[(std::size_t(y) * width + x) * 4];
            pixel[0] = source[2] / 255.0f, pixel[1] = source[1] / 255.0f, pixel[2] = source[0] / 255.0f, pixel[3] = source[3] / 255.0f;
        }
    return out;
}

}
