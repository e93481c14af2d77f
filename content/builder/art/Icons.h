// The signs on buttons, tabs and cards: what stands for the shop, the friends, the settings. They are drawn from shapes in
// the light of the farm, so that they stay sharp on every screen.
#pragma once
#include "Shapes.h"

namespace art {

// Draws around (0, 0), within 50 to each side.
using Icon = void (*)(Canvas& c);
void icon(Canvas& c, Icon sign, double cx, double cy, double size);
// For a picture of nothing else: in the middle of a square, `part` of it.
std::function<void(Canvas&)> alone(Icon sign, double size, double part = 0.94);

void cart(Canvas& c);
void cottage(Canvas& c);
void newspaper(Canvas& c);
void gear(Canvas& c);
void friends(Canvas& c);      // head and shoulders of two neighbours; the lower edge is straight
void admission(Canvas& c);
void gamepad(Canvas& c);
void trophy(Canvas& c);
void present(Canvas& c);
void toolbox(Canvas& c);
void doubled(Canvas& c);      // the star of experience
void cheapGems(Canvas& c);
void thumb(Canvas& c);
void heart(Canvas& c);
void basket(Canvas& c);
void dustbin(Canvas& c);
void turning(Canvas& c);
void tag(Canvas& c);           // of a present
void priceTag(Canvas& c);
void locomotive(Canvas& c);
void lorry(Canvas& c);
void envelope(Canvas& c);
void globe(Canvas& c);
void tent(Canvas& c);
void note(Canvas& c);
void notes(Canvas& c);
void speaker(Canvas& c);
void padlock(Canvas& c);

}
