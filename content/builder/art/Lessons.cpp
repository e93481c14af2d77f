// What the first lessons show: the guide and what he says, the arrow, and the things of the moving pictures.
#include "Animals.h"
#include "Buildings.h"
#include "Figures.h"
#include "Pictures.h"
#include "Plants.h"

namespace art {
using namespace look;

namespace {

// Points down; its tip is the middle of the lower edge.
Canvas arrow() {
    return drawn(84, 100, [](Canvas& c) {
        c.in(Matrix::scale(0.8), [&] {
            const Path shape = Path::polygon({{52, 108}, {14, 64}, {36, 64}, {36, 20}, {68, 20}, {68, 64}, {90, 64}});
            c.in(Matrix::move(0, 4), [&] { c.stroke(shape, rgb(0x3a1d06, 0.3), 24); });
            c.stroke(shape, BROWN, 22), c.stroke(shape, RIM, 14), c.stroke(shape, rgb(0xf08a12), 5);
            c.fill(shape, Paint::down(rgb(0xffe064), rgb(0xff9d1c), 20, 108));
            c.fill(Path::round(40, 24, 7, 38, 3.5), rgb(0xffffff, 0.5));
        });
    });
}

// What the racoon on the farm says; the tail ends over his head.
Canvas speech() {
    return drawn(520, 232, [](Canvas& c) {
        c.fill(Path::round(3, 8, 514, 198, 40), rgb(0x3a1d06, 0.25));
        speechBubble(c, 0, 0, 520, 200, 40, 4, Path::polygon({{178, 192}, {236, 192}, {182, 228}}));
    });
}

// The tail of a bubble whose speaker stands at its left; lies over the bubble's edge.
Canvas tail() {
    return drawn(44, 52, [](Canvas& c) {
        const Path shape = Path::polygon({{50, 8}, {50, 42}, {4, 34}});
        c.stroke(shape, PAPER_EDGE, 6), c.fill(shape, PAPER), c.fill(Path::rect(42, 9, 2, 32), PAPER);
    });
}

Canvas hen(Mood mood) {
    return drawn(190, 170, [mood](Canvas& c) { shadow(c, 95, 158, 62, 10), drawAnimal(c, 1, 95, 158, 150, mood, 0.2); });
}

Canvas wish(const std::string& emoji) {
    return drawn(76, 88, [&](Canvas& c) {
        const Path tail = Path::polygon({{28, 66}, {48, 66}, {38, 84}});
        c.stroke(tail, PAPER_EDGE, 6), c.fill(Path::circle(38, 38, 37), PAPER_EDGE), c.fill(Path::circle(38, 38, 33.5), PAPER),
            c.fill(tail, PAPER);
        c.emoji(emoji, 38, 38, 46);
    });
}

}

void addLessons(Pictures& to) {
    to.add("lesson_arrow.png", arrow);
    to.add("lesson_speech.png", speech);
    to.add("lesson_tail.png", tail);
    to.add("lesson_raccoon.png", [] { return raccoon(false, 2.2); });
    to.add("lesson_wheat.png", [] { return emojiSign("🌾", 84); });
    to.add("lesson_egg.png", [] { return emojiSign("🥚", 56); });
    to.add("lesson_bread.png", [] { return emojiSign("🍞", 84); });
    to.add("lesson_sown.png", [] { return cropStage("🌾", 1); });
    to.add("lesson_green.png", [] { return cropStage("🌾", 2); });
    to.add("lesson_ripe.png", [] { return ripePatch("🌾"); });
    to.add("row.png", [] { return cropRow("🌾"); });             // crops have their own; the lesson's patches are of wheat
    to.add("lesson_hen.png", [] { return hen(Mood::Idle); });
    to.add("lesson_hen_hungry.png", [] { return hen(Mood::Hungry); });
    to.add("lesson_wish_wheat.png", [] { return wish("🌾"); });
    to.add("lesson_wish_egg.png", [] { return wish("🥚"); });
    to.add("lesson_pen.png", [] {
        Canvas pen = habitat(1);
        const Canvas fence = habitatFence();
        pen.draw(fence, Matrix::move(0, pen.height() - fence.height()));
        return pen;
    });
    to.add("lesson_bakery.png", [] { return maker(1); });
}

}
