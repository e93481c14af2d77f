// Everybody who lives or calls here is drawn from the same parts: the farmer, the visitors, the neighbours, the
// peddler. Pictures and tables name a person by an emoji; only a head that is known here can be drawn.
#pragma once
#include "Shapes.h"

namespace art {

struct Person;
// The person whom an emoji stands for, or nullptr for one that is no person.
const Person* personCalled(const std::string& emoji);
const Person& visitorNumber(int number);  // granny, grandpa, a woman, a man, and so on again
const Person& peddler();
const Person& postman();
const Person& customer();
const Person& neighbour();                // in a straw hat
const Person& rose();                     // two who live nearby
const Person& mia();

// `size` is the head's width without hair and hat, (cx, cy) its middle.
void head(Canvas& c, const Person& person, double cx, double cy, double size);
// Head and shoulders; the lower edge lies on y.
void bust(Canvas& c, const Person& person, double cx, double y, double size);
// Seen from the front or from behind: 84 x 132 at size 1. `carries` is an emoji, `step` the foot that is up.
enum class Step { None, Left, Right };
Canvas figure(const Person& person, bool back, double size = 1, const std::string& carries = "", Step step = Step::None);
// The pictures of a walk: two each way.
struct StepPicture { const char* ending; bool back; Step step; };
constexpr StepPicture STEPS[] = {{"step1.png", false, Step::Left}, {"step2.png", false, Step::Right}, {"back1.png", true, Step::Left},
    {"back2.png", true, Step::Right}};
constexpr double PORTRAIT = 4.5;          // size of a figure that a popup shows at three times its own
Canvas farmer();                          // who explains things in popups

}
