/*
 * Draws the farm animals and the pets from filled paths, and packs the animals into sprite sheets
 * with a list of frame positions. A caller gives a type, a mood or pose, and a phase from 0 to 1;
 * sine waves of that phase move legs, head and tail, so a movement ends where it began. Cow, pig,
 * sheep and pets pass callbacks for markings, tail and head to one shared body routine, while hen
 * and duck have their own. animalSheet paints the grid and animalFrames writes its coordinates, so
 * both must keep the same layout.
 */
#include "Animals.h"
#include "Goods.h"
#include <cmath>

namespace art {
using namespace look;

namespace {

// A sheet has five drawings in a row, so ten fill two rows for each coat. The canvas height in
// animalSheet counts on those two rows and must change along with this number.
constexpr int DRAWINGS = 10;  // different ones in a sheet; the thirty frames share them

// One full sine turn while the phase runs from 0 to 1, so the two ends meet without a jump. A
// shift of 0.5 gives the opposite sign, which is how two legs step in turn.
double wave(double phase, double shift = 0) { return std::sin((phase + shift) * 2 * M_PI); }

void shaded(Canvas& c, const Path& path, Color color, double line = 3) {
    part(c, path, color, {line, 0.4, {-30, -70}, {30, 0}, 0.1, 0.12});
}

void eye(Canvas& c, double x, double y, double r, bool closed) {
    if (closed) c.stroke(Path().move(x - r, y).quad(x, y + r, x + r, y), rgb(0x2a1a12), r * 0.6);
    else c.fill(Path::ellipse(x, y, r * 0.85, r), rgb(0x2a1a12)), c.fill(Path::circle(x - r * 0.3, y - r * 0.35, r * 0.36), WHITE);
}

// leg also sets how high the body hangs: fourLegs puts its middle at -leg - 20, so a cow with 17
// has it at -37.
struct Coat { Color body, legs, hoof; double leg, thick; };           // thick 0: it lies, and its legs are drawn on it

// Four legs, a body and a tail; the head comes on top. Units: the animal is about 100 long.
void fourLegs(Canvas& c, const Coat& coat, Mood mood, double phase, const std::function<void()>& onBody, const std::function<void()>& tail,
    const std::function<void()>& head) {
    const bool walk = mood == Mood::Walk;
    // The absolute value makes two bounces in a cycle, one for each pair of legs that steps. An
    // animal that stands does not bounce but breathes.
    const double bob = walk ? std::abs(wave(phase)) * 2.5 : 0, breath = walk ? 0 : wave(phase) * 0.8;
    const auto leg = [&](double x, double shift, bool far) {
        // The cosine is positive while the angle grows, which is when the foot swings forward to
        // the left. The leg is up to 4 shorter then, so the foot clears the ground; on the way
        // back it has its full length.
        const double swing = walk ? wave(phase, shift) * 20 : 0, lift = walk ? std::max(0.0, std::cos((phase + shift) * 2 * M_PI)) * 4 : 0;
        const Color color = far ? darker(coat.legs, 0.2) : coat.legs;
        // The leg turns about its hip at -leg - 8. Its shape starts 4 above that and is leg + 12
        // long, so without bob and lift it ends exactly on the ground. For a cow the hip is at -25
        // and the leg runs from -29 to 0.
        c.in(Matrix::move(x, -coat.leg - 8 - bob) * Matrix::turn(swing), [&] {
            shaded(c, Path::round(-coat.thick / 2, -4, coat.thick, coat.leg + 12 - lift, coat.thick * 0.4), color, 2.6);
            c.fill(Path::round(-coat.thick / 2, coat.leg + 2 - lift, coat.thick, 6, 2), coat.hoof);
        });
    };
    const bool stands = coat.thick > 0;
    // Far legs, tail, near legs, then the body: what comes later covers the joints of what came
    // before. The far front leg has the shift of the near hind leg, and the other two share
    // theirs, so diagonal pairs step together.
    if (stands) leg(-15, 0.5, true), leg(25, 0, true);
    c.in(Matrix::move(0, -bob), tail);
    if (stands) leg(-24, 0, false), leg(16, 0.5, false);
    // Breathing stretches the body upwards from the ground by less than one percent: 0.8 * 0.012 =
    // 0.0096, about half a unit at a cow's back. Head and tail are not stretched.
    c.in(Matrix::move(0, -bob) * Matrix::scale(1, 1 + breath * 0.012), [&] {
        const double y = -coat.leg - 20;
        const Path body =
            Path::blob({{-36, y + 4}, {-34, y - 17}, {-8, y - 22}, {22, y - 21}, {39, y - 10}, {38, y + 9}, {18, y + 18}, {-18, y + 18}});
        c.stroke(body, darker(coat.body, 0.4), 3);
        c.fill(body, Paint::down(lighter(coat.body, 0.1), darker(coat.body, 0.12), y - 20, y + 18));
        // Markings may run past the body's edge, for the clip cuts them along its outline.
        c.clipped(body, onBody);
    });
    c.in(Matrix::move(0, -bob), head);
}

// Each coat has its own habits: the black and white cow grazes while the others look around.
void cow(Canvas& c, Mood mood, double phase, int coat) {
    const Color hide = coat == 2 ? rgb(0xd08a4e) : rgb(0xfffaf2),
                mark = coat == 0   ? rgb(0x7b4a2e)
                       : coat == 1 ? rgb(0x4a4550)
                                   : rgb(0xfff1dc),
                pink = rgb(0xf5b8ac);
    const bool grazes = coat == 1 && mood == Mood::Idle;
    // A hungry cow's nod runs from 0 to 12 degrees, to one side of the resting position; in the
    // other moods the head swings equally both ways.
    const double nod = mood == Mood::Walk ? wave(phase) * 3 : mood == Mood::Hungry ? 6 + wave(phase) * 6 : wave(phase) * 2;
    fourLegs(
        c, {hide, coat == 2 ? rgb(0xfff1dc) : hide, rgb(0x5a3f30), 17, 9}, mood, phase,
        [&] {
            if (coat == 0) {
                c.fill(Path::blob({{-12, -60}, {8, -62}, {14, -48}, {2, -38}, {-14, -42}}), mark);
                c.fill(Path::blob({{24, -50}, {44, -52}, {44, -30}, {30, -28}, {22, -38}}), mark);
            } else if (coat == 1) {
                c.fill(Path::blob({{-42, -62}, {-20, -62}, {-16, -44}, {-26, -30}, {-42, -34}}), mark);
                c.fill(Path::blob({{2, -62}, {32, -62}, {34, -46}, {22, -40}, {16, -30}, {4, -36}}), mark);
                c.fill(Path::blob({{34, -34}, {44, -36}, {42, -18}, {32, -22}}), mark);
            } else c.fill(Path::blob({{-34, -24}, {0, -28}, {34, -25}, {30, -12}, {-30, -12}}), mark);
            // This ellipse reaches down to -9, but the belly ends near -19, so the clip leaves
            // just its upper part to be seen.
            c.fill(Path::ellipse(10, -17, 11, 8), pink);
        },
        [&] {
            c.stroke(Path().move(37, -44).quad(50, -36 + wave(phase) * 3, 45 + wave(phase) * 4, -22), darker(hide, 0.08), 4);
            // Moves with the same wave as the end of the tail above; otherwise the tuft would come
            // off it.
            c.fill(Path::ellipse(45 + wave(phase) * 4, -19, 4, 6), mark);
        },
        [&] {
            // A lowered head hangs before the body, so a neck joins it to the shoulder. The dark
            // stroke goes first and shows as an edge of (25 - 21) / 2 = 2 on both sides of the
            // lighter one.
            if (grazes)
                c.stroke(Path::lines({{-25, -41}, {-38, -28}}), darker(mark, 0.3), 25),
                    c.stroke(Path::lines({{-24, -42}, {-38, -28}}), mark, 21);
            c.in(Matrix::move(grazes ? -42 : -36, grazes      ? -23 + wave(phase) * 1.5
                                                  : coat == 2 ? -54
                                                              : -50) *
                     Matrix::turn(grazes      ? 14
                                  : coat == 2 ? 5 - nod
                                              : -nod),
                [&] {
                    for (const double s : {-1.0, 1.0}) {
                        c.stroke(Path().move(s * 8, -14).quad(s * 16, -18, s * 14, -25), rgb(0xd9c7a0), 5);
                        // Coat 0 has one ear of each colour: the right one takes the marking, the
                        // left one the hide. The other two coats have matching ears.
                        shaded(c, Path::ellipse(s * 19, -8, 8, 4.6), coat == 2 ? hide : s > 0 || coat == 1 ? mark : hide, 2.4);
                    }
                    const Path face = Path::round(-14, -18, 28, 34, 13);
                    shaded(c, face, coat == 1 ? mark : hide);
                    // Coat 0 gets a patch over the right eye, the others a stripe down the middle.
                    // The face of coat 1 already has the marking's colour, so its stripe takes
                    // that of the hide.
                    c.clipped(face,
                        [&] { c.fill(coat == 0 ? Path::ellipse(10, -10, 11, 13) : Path::ellipse(0, -8, 5, 22), coat == 1 ? hide : mark); });
                    shaded(c, Path::ellipse(-1, 12, 17, 11), pink);
                    for (const double x : {-8.0, 5.0}) c.fill(Path::ellipse(x, 11, 2.2, 3), rgb(0xa8584e));
                    if (coat == 1)
                        for (const double x : {-7.0, 6.0}) c.fill(Path::ellipse(x, -4, 4.4, 5), WHITE); // dark eyes on a dark face
                    eye(c, -7, -4, 3.4, false), eye(c, 6, -4, 3.4, false);
                });
        });
}

void pig(Canvas& c, Mood mood, double phase) {
    const Color pink = rgb(0xf9aeb4), deep = rgb(0xf08a96);
    const double nod = mood == Mood::Walk ? wave(phase) * 3 : wave(phase) * 2.5;
    fourLegs(
        c, {pink, pink, rgb(0x9c5158), 9, 10}, mood, phase, [&] { c.fill(Path::ellipse(4, -12, 26, 6), lighter(pink, 0.35)); },
        [&] {
            // Just the last point moves, so the curl keeps its root on the body while its tip
            // twitches.
            c.stroke(Path().move(37, -34).cubic(46, -42, 50, -32, 43, -32).cubic(38, -32, 44, -42, 52, -38 + wave(phase) * 2), deep, 3.4);
        },
        [&] {
            c.in(Matrix::move(-32, -34) * Matrix::turn(-nod), [&] {
                for (const double s : {-1.0, 1.0}) shaded(c, Path::polygon({{s * 5, -15}, {s * 18, -24}, {s * 17, -7}}), deep, 4);
                shaded(c, Path::ellipse(0, 0, 20, 18), pink);
                shaded(c, Path::ellipse(-4, 6, 11, 8), deep, 2.6);
                for (const double x : {-8.0, 0.0}) c.fill(Path::ellipse(x, 6, 2, 3), rgb(0xa34453));
                eye(c, -10, -5, 3.2, false), eye(c, 6, -5, 3.2, false);
                c.fill(Path::ellipse(12, 4, 4, 3), rgb(0xf57f8e, 0.7));
            });
        });
}

void sheep(Canvas& c, Mood mood, double phase) {
    const Color wool = rgb(0xfffaf0), face = rgb(0x5b4a46);
    const double nod = mood == Mood::Walk ? wave(phase) * 3 : mood == Mood::Hungry ? 5 + wave(phase) * 5 : wave(phase) * 2;
    // A woolly edge: twice as many points as lobes, in turn 10 percent inside and 6 percent
    // outside the ellipse. With 11 lobes that is 22 points about 16 degrees apart, which go once
    // around.
    const auto fleece = [&](double cx, double cy, double rx, double ry, int lobes) {
        std::vector<Point> points;
        for (int i = 0; i < lobes * 2; ++i) {
            const double a = i * M_PI / lobes, r = i % 2 ? 1.06 : 0.9;
            points.push_back({cx + std::cos(a) * rx * r, cy + std::sin(a) * ry * r});
        }
        const Path path = Path::blob(points);
        c.stroke(path, rgb(0xa89a88), 3);
        c.fill(path, Paint::down(wool, rgb(0xdcd0bd), cy - ry, cy + ry));
    };
    fourLegs(c, {wool, face, rgb(0x2f2523), 13, 8}, mood, phase, [] {}, [&] { fleece(40, -38 + wave(phase), 7, 7, 5); },
        [&] {
            // The big fleece is painted with the head because fourLegs runs that callback last: it
            // has to cover the plain body and the tops of the legs, and the face has to come after
            // it.
            fleece(1, -35, 41, 25, 11);
            for (const auto& [x, y] : std::initializer_list<Point>{{-12, -40}, {12, -46}, {22, -28}, {-4, -24}})
                c.stroke(Path().move(x - 6, y).cubic(x - 4, y + 6, x + 5, y + 6, x + 6, y), rgb(0xcabba4), 2.4);
            c.in(Matrix::move(-36, -44) * Matrix::turn(-nod), [&] {
                for (const double s : {-1.0, 1.0}) shaded(c, Path::ellipse(s * 16, -2, 8, 4.4), face, 2.4);
                shaded(c, Path::round(-11, -13, 22, 31, 11), face);
                fleece(0, -13, 13, 7, 6);
                eye(c, -5, 0, 3.4, false), eye(c, 5, 0, 3.4, false);
                for (const double s : {-1.0, 1.0}) c.fill(Path::ellipse(s * 5.0, -0.5, 1, 1), WHITE);
                c.stroke(Path().move(-3, 11).quad(0, 14, 3, 11), rgb(0xd9a8a0), 2);
            });
        });
}

void bird(Canvas& c, Mood mood, double phase, bool duck, bool brown, bool swims) {
    const Color coat = duck ? rgb(0xfff3c2) : brown ? rgb(0xd6935a) : rgb(0xfffaf2), beak = rgb(0xffa21f), red = rgb(0xe03c31);
    const bool walk = mood == Mood::Walk;
    const double bob = !walk ? 0 : swims ? wave(phase) * 1.5 : std::abs(wave(phase)) * 5;
    // Hens peck now and then; hungry ones all the time.
    const double peck = walk || mood == Mood::Ready ? 0 : std::max(0.0, wave(phase)) * (mood == Mood::Hungry ? 1 : 0.55);
    // Starting at 2 skips both legs of a swimmer. A walker's legs are half a cycle apart; the feet
    // stay on the ground while the upper ends follow the bob.
    for (int leg = swims ? 2 : 0; leg < 2; ++leg) {
        const double swing = walk ? wave(phase, leg * 0.5) * 12 : 0, x = 4 + leg * 12;
        c.stroke(Path::lines({{x, -22 - bob}, {x - swing, -3}}), darker(beak, 0.15), 4.5);
        c.stroke(Path::lines({{x - swing - 8, -1.5}, {x - swing + 4, -1.5}}), darker(beak, 0.15), 4.5);
    }
    c.in(Matrix::move(0, -bob) * Matrix::turn(walk ? wave(phase) * 3 : 0), [&] {
        if (duck) shaded(c, Path::blob({{34, -44}, {52, -56}, {48, -36}}), coat);
        else
            for (const double turn : {34.0, 12.0, -10.0})
                c.in(Matrix::move(28, -42) * Matrix::turn(turn), [&] { shaded(c, Path::ellipse(12, -16, 9, 20), darker(coat, 0.05)); });
        shaded(c, Path::blob({{-32, -46}, {-20, -66}, {4, -58}, {36, -52}, {42, -36}, {24, -17}, {-8, -15}, {-28, -26}}), coat);
        shaded(c, Path::blob({{-4, -44}, {18, -46}, {34, -36}, {20, -26}, {0, -28}}), darker(coat, 0.08), 2.6);
        // The head turns about the neck, so the beak goes forward and down. A hungry hen bends up
        // to 74 degrees, an idle one 0.55 of that, about 41. In the second half of the cycle,
        // where the wave is negative, the head stays up.
        c.in(Matrix::move(-22, -52) * Matrix::turn(-peck * 74), [&] {
            if (!duck)
                for (const double x : {-12.0, -4.0, 4.0}) c.fill(Path::circle(x + 2, -32 - (x > -6 && x < 2 ? 4 : 0), 6.4), red);
            shaded(c, Path::blob({{-16, -18}, {-10, -33}, {6, -33}, {14, -18}, {16, 6}, {-10, 8}}), coat);
            // The same colour without an outline, laid over the lower edge of the head, so that
            // neck and breast run together.
            c.fill(Path::blob({{-11, -6}, {12, -8}, {16, 4}, {4, 10}, {-10, 7}}), coat);
            shaded(c, duck ? Path::round(-33, -21, 20, 9, 4) : Path::polygon({{-15, -23}, {-29, -16}, {-15, -12}}), beak, 2.4);
            if (!duck) c.fill(Path::ellipse(-13, -6, 4.6, 6.6), red);
            eye(c, -5, -20, 4, false);
        });
    });
}

// The water hides what is below its line, and curls where it meets the breast.
void swimmingDuck(Canvas& c, Mood mood, double phase) {
    c.soft(6, -3, 38, 7, rgb(0x1d5f8e), 0.4);
    // The clip ends at -170 + 167 = -3. The bird is lowered by 14, which brings its belly from
    // about -15 to -1, just under that line. The clip lies outside the bird's own rocking, so the
    // waterline keeps still.
    c.clipped(Path::rect(-100, -170, 200, 167), [&] { c.in(Matrix::move(0, 14), [&] { bird(c, mood, phase, true, false, true); }); });
    const double wide = 1 + wave(phase) * 0.05;
    c.stroke(Path().move(-34 * wide, -6).cubic(-24, 2, 30, 3, 44 * wide, -6), rgb(0xffffff, 0.75), 3);
    c.stroke(Path().move(-12, 4).quad(8, 7, 30 * wide, 3), rgb(0xffffff, 0.4), 2.4);
}

struct Frame { int width, height; double size, head; };                 // head: how far before its feet
// Types count from 1 to 5; another number would read outside the table.
Frame frameOf(int type) {
    constexpr Frame frames[] = {{88, 106, 60, 12}, {128, 116, 94, 32}, {104, 98, 84, 25}, {104, 107, 84, 28}, {80, 104, 62, 12}};
    return frames[type - 1];
}

// Works in pixels, outside the animal's scale, so the bubble has one size over large and small
// animals.
void sign(Canvas& c, double cx, double cy, const std::string& emoji, double phase) {
    const double y = cy + wave(phase) * 2.5;
    c.fill(Path::polygon({{cx - 5, y + 12}, {cx + 5, y + 12}, {cx, y + 21}}), WHITE);
    c.fill(Path::circle(cx, y, 16), rgb(0xb98a4a));
    c.fill(Path::circle(cx, y, 14), WHITE);
    goodIcon(c, emoji, cx, y, 20);
}

}

void drawAnimal(Canvas& c, int type, double cx, double ground, double size, Mood mood, double phase, int coat) {
    c.in(Matrix::move(cx, ground) * Matrix::scale(size / 100), [&] {
        c.soft(4, -1, type == 1 || type == 5 ? 32 : 42, 5.5, SHADE, 0.2);
        switch (type) {
        case 2: cow(c, mood, phase, coat); break;
        case 3: pig(c, mood, phase); break;
        case 4: sheep(c, mood, phase); break;
        default: bird(c, mood, phase, type == 5, coat == 1, false);
        }
    });
}

void petBowl(Canvas& c) {
    c.fill(Path::polygon({{6, 6}, {34, 6}, {38, 18}, {2, 18}}), Paint::down(rgb(0xf0604c), rgb(0xb8301f), 6, 18));
    c.fill(Path::ellipse(20, 6, 14, 4), rgb(0x8a2418));
}

void petFood(Canvas& c) {
    for (const auto& [x, y] : std::initializer_list<Point>{{12, 12}, {20, 9}, {28, 12}, {20, 14}})
        c.fill(Path::ellipse(x, y, 5.6, 4), rgb(0x7a4a24)), c.fill(Path::ellipse(x - 1, y - 1, 4, 2.6), rgb(0xa8652b));
}

// Lids over the open eyes of an emoji's face.
static void closeEyes(Canvas& c, int type, double x, double y) {
    struct Lid { double dx, dy; Color fur; };
    // The offsets fit the emoji sizes of petPicture, 60 for cat and dog and 50 for the horse, and
    // would miss the eyes at another size. The horse is seen from the side and has one lid. The
    // type must be 11, 12 or 13, for it picks the row.
    static const std::vector<Lid> lids[] = {{{13.7, 2.2, rgb(0xffc022)}, {-10.8, 2.2, rgb(0xffc022)}},
        {{10.3, 0.4, rgb(0xd27856)}, {-9, 0.4, rgb(0xffeac8)}}, {{-3.6, -4.2, rgb(0xfeaf5f)}}};
    for (const auto& [dx, dy, fur] : lids[type - 11]) {
        c.fill(Path::ellipse(x + dx, y + dy, 4.8, 5.6), fur);
        c.stroke(Path().move(x + dx - 4, y + dy).quad(x + dx, y + dy + 4.5, x + dx + 4, y + dy), rgb(0x2a1a12), 2.2);
    }
}

// A leg of a horse that lies: the knee points ahead, the hoof back under it.
static void foldedLeg(Canvas& c, double x, Color coat, Color hoof) {
    const Path lower = Path::lines({{x - 20, -7}, {x + 7, -3}}), upper = Path().move(x + 8, -17).quad(x - 6, -16, x - 19, -8);
    c.stroke(Path::lines({{x + 6, -3.2}, {x + 13, -2.4}}), darker(hoof, 0.3), 11),
        c.stroke(Path::lines({{x + 6, -3.2}, {x + 12, -2.4}}), hoof, 8);
    // Both outlines go before both fills, so no dark line crosses the knee.
    for (const Path& part : {lower, upper}) c.stroke(part, darker(coat, 0.4), 14);
    for (const Path& part : {lower, upper}) c.stroke(part, coat, 9.6);
}

Canvas petPicture(int type, Pose pose, double phase) {
    const bool cat = type == 11, dog = type == 12, horse = !cat && !dog, lies = pose == Pose::Sleep || (horse && pose == Pose::Sit);
    const Color coat = cat   ? rgb(0xffb02e)
                       : dog ? rgb(0xf2c7a0)
                             : rgb(0xf0a55c),
                mark = cat   ? rgb(0xe08a1a)
                       : dog ? rgb(0xc47a52)
                             : rgb(0x855c52);
    const double size = cat ? 62 : dog ? 70 : 112;
    Canvas c(horse ? 184 : 100, horse ? 150 : 96);
    // The negative scale mirrors the pet, as the shared body faces left. The feet stand 5 pixels
    // above the lower edge.
    c.in(Matrix::move(c.width() / 2.0, c.height() - 5) * Matrix::scale(-size / 100, size / 100), [&] {
        c.soft(-2, -1, 42, 5, SHADE, 0.2);
        // Who sits has his hind legs under him: he turns about his front feet, and the ground hides the rest.
        const bool sits = pose == Pose::Sit && !horse;
        const auto body = [&] {
            const bool low = pose == Pose::Sniff || pose == Pose::Eat || pose == Pose::Meal;
            // Head, tail and markings are placed from top, so they sink with the body: -38 for a
            // standing horse, -15 for a standing cat or dog, 0 for a pet that lies.
            const double leg = lies ? 0 : horse ? 38 : 15, top = -leg;
            fourLegs(
                c, {coat, coat, horse ? rgb(0x4a3226) : lighter(coat, 0.4), leg, !horse ? 10.0 : lies ? 0 : 9.0},
                pose == Pose::Walk ? Mood::Walk : Mood::Idle, phase,
                [&] {
                    if (cat)
                        for (const double x : {-14.0, 2.0, 18.0})
                            c.stroke(Path().move(x, top - 44).quad(x + 5, top - 32, x + 1, top - 22), mark, 6);
                    if (dog) c.fill(Path::ellipse(14, top - 34, 17, 13), mark);
                },
                [&] {
                    // For a lying horse top is 0, and the usual end of the tail at top + 8 would
                    // be below the ground, so it ends at -8 instead.
                    if (horse)
                        c.stroke(Path().move(36, top - 32).cubic(54, top - 36, 56, top - 8, 48 + wave(phase) * 4, lies ? -8 : top + 8),
                            mark, 12);
                    else
                        c.stroke(
                            Path().move(34, top - 26).cubic(56, top - 22, 54, top - 52, 44 + wave(phase) * 4, top - 62), mark, cat ? 8 : 9);
                },
                [&] {
                    const double down = low    ? (horse ? 62 : 30) + wave(phase) * 4
                                        : lies ? 12
                                               : 0,
                                 x = horse ? -50 : -34, y = top - (horse ? 52 : 44) + down;
                    if (horse) {
                        // The neck runs to wherever the head is, and so follows it down when the
                        // horse eats.
                        c.stroke(Path::lines({{-28, top - 26}, {x + 8, y + 10}}), darker(coat, 0.4), 29),
                            c.stroke(Path::lines({{-28, top - 26}, {x + 8, y + 10}}), coat, 24);
                        c.fill(Path::ellipse(-23, top - 23, 17, 18), coat);   // the neck grows out of the body
                        c.stroke(Path::lines({{-16, top - 38}, {x + 18, y - 6}}), mark, 8);
                    }
                    c.emoji(cat ? "🐱" : dog ? "🐶" : "🐴", x, y, horse ? 50 : 60);
                    if (pose == Pose::Sleep) closeEyes(c, type, x, y);
                    // fourLegs leaves out legs of thickness 0, so the folded ones are added here,
                    // on top of the body.
                    if (horse && lies) foldedLeg(c, 24, coat, rgb(0x4a3226)), foldedLeg(c, -26, coat, rgb(0x4a3226));
                });
        };
        // The pet is turned by 18 degrees about x = -24. A hind foot at 16 then lies 40 * sin 18,
        // about 12, under the ground, and the clip, set before the turn, cuts it off level.
        if (sits)
            c.clipped(Path::rect(-90, -150, 180, 151), [&] { c.in(Matrix::move(-24, 0) * Matrix::turn(18) * Matrix::move(24, 0), body); });
        else body();
    });
    // Bowl and sleep sign come after the mirrored part and are placed in pixels, so they are not
    // mirrored. For cat and dog the bowl's place runs from 54 to 94 of the 100 pixels, under the
    // head.
    if (pose == Pose::Meal) c.in(Matrix::move(c.width() / 2.0 + (horse ? 46 : 4), c.height() - 20), [&] { petBowl(c); });
    if (pose == Pose::Sleep) c.emoji("💤", c.width() * 0.84, c.height() * 0.26, 24);
    return c;
}

int animalSheets(int type) {
    constexpr int counts[] = {6, 5, 6, 7, 4};
    return counts[type - 1];
}

// Cows and hens differ; they would look like twins.
static int coatsOf(int type) {
    constexpr int counts[] = {2, 3, 1, 1, 1};
    return counts[type - 1];
}

// A cow's sheet is 5 * 128 = 640 wide and 3 coats * 2 rows * 116 = 696 high. After the fourth
// sheet the sheep is idle on 5, ready on 6 and hungry on 7, and the pig is hungry on 5 and idle on
// 6.
Canvas animalSheet(int type, int sheet) {
    const Frame frame = frameOf(type);
    Canvas c(frame.width * 5, frame.height * 2 * coatsOf(type));
    constexpr const char* products[] = {"🥚", "🥛", "🥓", "🧶", "🪶"};
    constexpr const char* feeds[] = {"🌾", "🌿", "🍠", "🍀", "🥣"};
    // The sheets after the fourth are quiet moments between others: hungry for hen, cow and pig, idle for most of the rest.
    const Mood mood = sheet <= 4 ? Mood(sheet) : type <= 2 || (type == 3 && sheet == 5) || (type == 4 && sheet == 7) ? Mood::Hungry
                      : type == 4 && sheet == 6 ? Mood::Ready : Mood::Idle;
    for (int k = 0; k < DRAWINGS * coatsOf(type); ++k) {
        // The phase stops at 0.9, since 1 would repeat the first drawing. Drawing 7 of a hen falls
        // in column 2 of row 1: its middle is at 88 * 2.5 = 220 and its feet at 106 * 2 - 5 = 207.
        const double phase = double(k % DRAWINGS) / DRAWINGS, x = frame.width * (k % 5 + 0.5), y = frame.height * (k / 5 + 1) - 5;
        // Nothing may spill into the next cell, where it would show up in another frame.
        c.clipped(Path::rect(frame.width * (k % 5), frame.height * (k / 5), frame.width, frame.height), [&] {
            if (type == 5) c.in(Matrix::move(x + 2, y) * Matrix::scale(frame.size / 100), [&] { swimmingDuck(c, mood, phase); });
            else drawAnimal(c, type, x + 2, y, frame.size, mood, phase, k / DRAWINGS);
            const double top = frame.height * (k / 5) + 20.0, side = x - frame.head;       // over its head, not its neighbour's
            if (mood == Mood::Ready) sign(c, side, top, products[type - 1], phase);
            if (mood == Mood::Hungry) sign(c, side, top, feeds[type - 1], phase);
        });
    }
    return c;
}

std::string animalFrames(int type, int sheet) {
    const Frame frame = frameOf(type);
    const std::string name = "1_4_" + std::to_string(type) + "_" + std::to_string(sheet);
    std::string out = "{\"texture\":\"" + name + ".png\",\"frames\":{";
    for (int k = 0; k < (type == 5 ? 29 : 30 * coatsOf(type)); ++k) {
        // Three frames share a drawing: 0 to 2 give drawing 0, 29 gives 9, and 30 begins the next
        // coat with 10. The duck's list ends at 28, so its last drawing lasts two frames.
        const int drawing = k * DRAWINGS / 30;
        // The comma stands before an entry, and not before the first, so none is left over at the
        // end, as JSON demands.
        out += (k ? ",\n\"" : "\n\"") + name + "_" + std::to_string(k + 1) + ".png\":[" + std::to_string(drawing % 5 * frame.width) + "," +
               std::to_string(drawing / 5 * frame.height) + "," + std::to_string(frame.width) + "," + std::to_string(frame.height) + "]";
    }
    return out + "}}\n";
}

}
