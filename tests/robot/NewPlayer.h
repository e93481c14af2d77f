// A new player who does as he likes. Between two parts of a lesson he scrolls, zooms, taps what he was not shown, spends what
// he can, leaves, or kills the game. Each time something on the screen has to say or show what is next; he touches that and
// nothing else, with a thumb that rolls, pulls from where the arrow points, and gets to the end of the lessons.
#pragma once

#include "Robot.h"

class NewPlayer : public Robot {
public:
    struct Edition { int width, height; bool station; };
    NewPlayer(unsigned seed, const std::string& steps, Edition edition);
    void learn();

private:
    // What he sees
    static int lesson();
    template <class T> static T* find(Node* below);
    static Node* getPage();
    static bool knowsWhatToDo();

    // What he does: as he is told, and not
    void obey();
    void tapAt(Point at) override;
    void pullFrom(Point at);
    void use(const Ref<PLOperation>& operation, Point from);
    void buyFromShop(Point from);
    void stray();
    void zoom();
};
