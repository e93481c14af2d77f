// A sum on the screen, which is the one that counts: exactly that is taken, or given. A price that falls while one waits
// rests under the finger that agrees to it, and is paid as it was shown. Any other sum is looked at again before anything
// changes hands; when it changed meanwhile nothing does, and the new one is shown.
#pragma once

class Label;
class MenuItem;

class PLShownSum {
public:
    void show(int sum, Label* label, const MenuItem* button = nullptr);
    int get() const { return sum_; }

private:
    int sum_ = 0;
};
