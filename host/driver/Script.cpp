/*
 * Plays a text script against the running game and stops at the first line that fails. A line is
 * split into words, the first word picks the command, and the targets behind it are turned into
 * window points only when they are needed, because the game may move things between frames.
 * Touches are injected into the dispatcher and then `frames` runs, in which the game gets the time
 * to answer them. Whatever cannot be done throws `Script::Failure`, which `run` turns into a
 * message and exit code 1. Held fingers and the stay in the background outlast a line; going to
 * the background or changing the surface forgets the fingers.
 */
#include "Script.h"

#include "FarmProbe.h"
#include "PLOperation.h"
#include "Screen.h"

#include "engine/Audio.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Frames.h"
#include "engine/Image.h"
#include "engine/KeyDispatcher.h"
#include "engine/KindOf.h"
#include "engine/Log.h"
#include "engine/Menu.h"
#include "engine/MessageBox.h"
#include "engine/NativeStart.h"
#include "engine/Node.h"
#include "engine/TableView.h"
#include "engine/TextInput.h"
#include "engine/TextureCache.h"
#include "engine/TouchDispatcher.h"
#include "engine/Window.h"

#include <algorithm>
#include <charconv>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <optional>

namespace {

constexpr int FRAMES_PER_SECOND = 60;
constexpr float FRAME = 1.0f / FRAMES_PER_SECOND;
// A leg therefore lasts a third of a second, however long the way is.
constexpr int FRAMES_PER_LEG = 20;               // of a drag
constexpr int DRAWN = 15;                        // of a long wait every 15th frame is drawn
constexpr float PER_LOOK = 80;                   // points of a list between two looks at it, less than a row
constexpr double LONGEST_WAIT = 3600;            // drawn frame by frame; `later` passes any time

// Words are parted by spaces; "a text" is one word that keeps its opening quote; \" \\ \n inside. # begins a comment.
std::vector<std::string> split(const std::string& line) {
    // The opening quote is kept because later code tells a text from a name by it: `tap "OK"`
    // becomes `tap` and `"OK`.
    std::vector<std::string> words;
    for (std::size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t' || line[i] == '\r') { ++i; continue; }
        // Looked at only where a word would begin, so the # in `class:NAME#2` stays part of its
        // word.
        if (line[i] == '#') break;
        std::string word;
        if (line[i] == '"') {
            word = line[i++];
            while (i < line.size() && line[i] != '"') {
                // Behind a backslash, n becomes a line break and any other character stands for
                // itself, so \" does not end the text.
                if (line[i] == '\\' && i + 1 < line.size()) word += line[++i] == 'n' ? '\n' : line[i];
                else word += line[i];
                ++i;
            }
            // The step past the closing quote is part of the test: i then stands on the character
            // behind it, which has to be a space or the end of the line.
            if (i++ >= line.size()) throw Script::Failure("a text without its closing quote");
            if (i < line.size() && !std::isspace(static_cast<unsigned char>(line[i])))
                throw Script::Failure("a text ends with its closing quote");
        } else {
            while (i < line.size() && line[i] != ' ' && line[i] != '\t' && line[i] != '\r') word += line[i++];
        }
        words.push_back(std::move(word));
    }
    return words;
}

bool isLogged(const std::string& text) {
    // Read anew at each call, so lines written since the last command count. A log that cannot be
    // read counts as empty, and `logged-not` then holds for a text that is not empty.
    const std::string log = Files::read(Files::writablePath() + "log.txt").value_or("");
    return log.find(text) != log.npos;
}

double signedNumber(std::string_view text) {
    double value = 0;
    // from_chars ignores the locale, so the decimal sign is a point on every machine. It also
    // stops quietly at the first character that does not fit: "3s" would be 3 without the
    // comparison of `end`. "inf" and "nan" are numbers to it, hence isfinite.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value))
        throw Script::Failure("not a number: " + std::string(text));
    return value;
}

double number(std::string_view text) {
    // For lengths of time, which cannot run backwards; places and ways use signedNumber instead.
    const double value = signedNumber(text);
    if (value < 0) throw Script::Failure("less than nothing: " + std::string(text));
    return value;
}

int whole(std::string_view text) {
    int value = 0;
    // Takes negative numbers too, so callers check their own range. "2.5" stops at the point and
    // is refused, and so is a number too large for an int.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) throw Script::Failure("not a whole number: " + std::string(text));
    return value;
}

std::string quoted(const std::string& word) {
    // Only the opening quote is left to remove, for `split` has dropped the closing one. A bare
    // word is refused here, so a forgotten quote does not pass as a text.
    if (word.empty() || word[0] != '"') throw Script::Failure("a text in quotes was expected");
    return word.substr(1);
}

std::pair<std::string, std::string> pair(const std::string& text) {
    // Parts at the first comma only: "3,4,5" gives "3" and "4,5", and the number parsers then
    // refuse the second half.
    const std::size_t comma = text.find(',');
    if (comma == std::string::npos) throw Script::Failure("not understood: " + text);
    return {text.substr(0, comma), text.substr(comma + 1)};
}

// What a target calls by name; null when a player sees none. "#2" takes the second of several, counted like words on a
// page: texts have no such end, for a text may hold anything.
Node* nodeOf(const std::string& target, const Node* within = nullptr) {
    if (target[0] == '"') return Screen::findText(target.substr(1), within);
    // Without a # this is npos, and substr then takes the whole target.
    const std::size_t end = target.rfind('#');
    const Screen::Matcher matches = Screen::matcher(target.substr(0, end));
    if (!matches) throw Script::Failure("a name was expected: " + target);
    std::vector<Node*> found = Screen::find(matches, within);
    // The last one found is drawn on top, so a name without a number means the topmost node.
    if (end == std::string::npos) return found.empty() ? nullptr : found.back();
    const int place = whole(std::string_view(target).substr(end + 1));
    if (place < 1) throw Script::Failure("the first one is #1");
    // Window points grow upwards, so the negated height puts the top row first. Heights are
    // rounded to let small differences pass as one row: 100.2 and 99.8 both become 100, and x
    // decides between them. Nodes at the same place keep the order in which they are drawn.
    std::ranges::stable_sort(found, {}, [](const Node* node) {
        const Point middle = Screen::middle(node);
        return std::pair(-std::lround(middle.y), middle.x);
    });
    // A number beyond the last match gives null like a missing name, and the caller reports it.
    return static_cast<std::size_t>(place) > found.size() ? nullptr : found[static_cast<std::size_t>(place) - 1];
}

// Behind "is not on the screen": what is there instead, the topmost first.
std::string butWhat() {
    constexpr std::size_t MOST = 6, LONGEST = 40;
    std::vector<std::string> texts;
    // The loop dereferences textOf unchecked, so it relies on this matcher letting through only
    // nodes that have a text.
    for (const Node* node : Screen::find(Screen::matcher("\""))) {
        const std::string& text = *Screen::textOf(node);
        if (!text.empty() && text.size() <= LONGEST && std::ranges::find(texts, text) == texts.end()) texts.push_back(text);
    }
    std::string list;
    // Counts from the back, where the topmost texts are. Of 8 texts it lists those at 7 down to 2,
    // and the return adds ", .." for the other two.
    for (std::size_t i = 0; i < std::min(MOST, texts.size()); ++i)
        list += (i == 0 ? "; it shows \"" : ", \"") + texts[texts.size() - 1 - i] + '"';
    return texts.size() > MOST ? list + ", .." : list;
}

// Puts back the closing quote that `split` took away, so that a message shows the text as the
// script has it.
std::string shownName(const std::string& target) { return target[0] == '"' ? target + '"' : target; }

GridPoint cellOf(const std::string& target) {
    if (target.starts_with("class:")) {
        const std::optional<GridPoint> cell = FarmProbe::cellOfClass(target.substr(6));
        if (!cell) throw Script::Failure("no " + target.substr(6) + " stands on the farm");
        return *cell;
    }
    if (!target.starts_with("cell:")) throw Script::Failure("cell:X,Y or class:NAME was expected");
    const auto [x, y] = pair(target.substr(5));
    return {whole(x), whole(y)};
}

bool isOnMap(const std::string& target) {
    // `tap` asks this after `aim`, which has already thrown if the named node is not shown; no
    // frame runs in between.
    return target.starts_with("cell:") || (target.starts_with("class:") && FarmProbe::isOnMap(nodeOf(target)));
}

// Hears the fingers that nothing over the farm keeps for itself.
class FarmsFingers : public TouchDelegate {
public:
    // The dispatcher is given `this`, so the object registers for just its own lifetime, also when
    // a Failure ends it early. A copy would not be registered, yet its destructor would call
    // remove; hence no copies.
    FarmsFingers() { Director::shared()->touches()->addMulti(this); }
    ~FarmsFingers() override { Director::shared()->touches()->remove(this); }
    FarmsFingers(const FarmsFingers&) = delete;
    FarmsFingers& operator=(const FarmsFingers&) = delete;
    void ccTouchesBegan(const std::vector<Touch*>&, Event*) override { heard_ = true; }
    bool heard() const { return heard_; }

private:
    bool heard_ = false;
};

Point onScreen(const std::string& pixels) {
    // Signed numbers are needed for `by:`, whose way may lead left or up; `place` checks the range
    // of the result.
    const auto [x, y] = pair(pixels);
    return Director::shared()->frameToWindow({static_cast<float>(signedNumber(x)), static_cast<float>(signedNumber(y))});
}

// In window points; `from` is where the finger is. It cannot leave the screen.
Point place(const std::string& target, std::optional<Point> from = {}) {
    // The matcher is empty for a target that is no name: a cell, a way or a pair of pixels. Named
    // nodes skip the check against the window below, as `find` answers only those a player could
    // see.
    if (Screen::matcher(target)) {
        const Node* node = nodeOf(target);
        if (!node) throw Script::Failure(shownName(target) + " is not on the screen" + butWhat());
        return Screen::middle(node);
    }
    Point at;
    if (target.starts_with("cell:")) {
        const std::optional<Point> middle = FarmProbe::cell(cellOf(target));
        if (!middle) throw Script::Failure("no farm is shown");
        at = *middle;
    } else if (target.starts_with("by:")) {
        // Only `move` and the later targets of a drag pass a `from`; `press`, `tap` and the first
        // target of a drag have no finger to start from.
        if (!from) throw Script::Failure("the finger is not down yet");
        // onScreen converts places, not ways. Taking away where pixel 0,0 lies leaves the way
        // alone, in window points, to add to the finger's place.
        at = *from + onScreen(target.substr(3)) - onScreen("0,0");
    } else {
        at = onScreen(target);
    }
    // The edges themselves still count as on the screen.
    const Size window = Director::shared()->getWindowSize();
    if (at.x < 0 || at.y < 0 || at.x > window.width || at.y > window.height)
        throw Script::Failure(
            target + " is not on the screen" + (target.starts_with("cell:") ? "; `look " + target + "` brings it into view" : ""));
    return at;
}

}

// Answers 0 when the script was done, 1 when a line failed and 2 when the file cannot be read.
int Script::run(const std::string& file) {
    std::ifstream lines(file);
    if (!lines) {
        std::fprintf(stderr, "%s: cannot be read\n", file.c_str());
        return 2;
    }
    std::string line;
    for (int at = 1; !quit_ && std::getline(lines, line); ++at) {
        try {
            const Words words = split(line);
            if (words.empty()) continue;
            // Once the game is ending, `frames` does nothing and a command would seem to work
            // without effect. Only `quit` may follow; empty lines and comments have been skipped
            // before.
            if (words[0] != "quit" && Director::shared()->isEnding()) throw Failure("the game has ended");
            perform(words);
        } catch (const Failure& failure) {
            Log::showKept();
            std::fprintf(stderr, "%s:%d: %s: %s\n", file.c_str(), at, line.c_str(), failure.what());
            return 1;
        }
    }
    // A finished script leaves the game in the background. The check matters because background()
    // throws when the game is there already, and nothing here would catch it.
    if (!away_) background();
    return 0;
}

void Script::perform(const Words& words) {
    const std::string& command = words[0];
    // Counts the words behind the command, not the command itself.
    const auto takes = [&](std::size_t count) {
        if (words.size() != count + 1) throw Failure(command + " takes " + std::to_string(count) + " words");
    };
    TouchDispatcher* touches = Director::shared()->touches();
    // `held` says which state the command needs: `press` wants a finger that is up, `move` and
    // `release` one that is down.
    const auto finger = [&](const std::string& word, bool held) {
        const int id = whole(word);
        if (fingers_.contains(id) != held) throw Failure(held ? "this finger is not down" : "this finger is down already");
        return id;
    };
    // Notes the place before the touch goes out, as the next `move` by a way and the `release`
    // start from it.
    const auto move = [&](TouchPhase phase, int id, Point to) {
        fingers_[id] = to;
        touches->inject(phase, id, to.x, to.y);
        frames(1);
    };

    if (command == "wait") {
        takes(1);
        const double seconds = number(words[1]);
        if (seconds > LONGEST_WAIT) throw Failure("use `later` for more than an hour");
        // Rounded to whole frames: 0.5 gives 30 and 0.01 gives 1, but 0.008 gives none. The
        // longest wait is 216000 frames, well within an int.
        frames(static_cast<int>(std::lround(seconds * FRAMES_PER_SECOND)));
    } else if (command == "later") {
        takes(1);
        const double seconds = number(words[1]);
        // The clock jumps while the game is away, so no frames are played for the time that
        // passes. It fails if the script has already sent the game to the background.
        background();
        Clock::advance(seconds);
        foreground();
    } else if (command == "tap") {
        // Any other third word leaves `once` false, and takes(1) then refuses the line.
        const bool once = words.size() == 3 && words[2] == "once";
        takes(once ? 2 : 1);
        const Point at = aim(words[1]);
        if (isOnMap(words[1])) tapOnMap(words[1], at);
        else tap(at);
        // The second tap goes to the same point without aiming again or the checks of tapOnMap, so
        // it reaches whatever the first one has brought there.
        if (std::getenv("FARM_TAPS_TWICE") && !once) {
            // With the 3 + 2 frames that `tap` runs itself, 9 frames of 60 a second lie between
            // the two touches.
            constexpr int BETWEEN = 4;                // 0.15 s from one to the other
            frames(BETWEEN);
            tap(at);
        }
    } else if (command == "drag") {
        if (words.size() < 3) throw Failure("drag takes two targets or more");
        // A place by its name is where something is brought; lists and the map are moved by some way.
        const bool brings = Screen::matcher(words.back()) || words.back().starts_with("cell:");
        // drag stands first so that it runs in any case; whether picking nothing up is a failure
        // depends only on how the last target is given.
        if (!drag({words.begin() + 1, words.end()}) && brings) throw Failure("nothing was picked up");
    } else if (command == "drag-not") {
        if (words.size() < 3) throw Failure("drag-not takes two targets or more");
        if (drag({words.begin() + 1, words.end()})) throw Failure("something was picked up");
    } else if (command == "look") {
        takes(1);
        look(words[1]);
    } else if (command == "press") {
        takes(2);
        const int id = finger(words[1], false);
        move(TouchPhase::Began, id, place(words[2]));
    } else if (command == "move") {
        takes(2);
        const int id = finger(words[1], true);
        move(TouchPhase::Moved, id, place(words[2], fingers_[id]));
    } else if (command == "release") {
        takes(1);
        const int id = finger(words[1], true);
        move(TouchPhase::Ended, id, fingers_[id]);
        // Comes after `move`, which writes the finger into the map once more; erased earlier, it
        // would count as still down.
        fingers_.erase(id);
    } else if (command == "close") {
        takes(0);
        FarmProbe::close();
        frames(2);
    } else if (command == "back") {
        takes(0);
        Director::shared()->keys()->back();
        frames(2);
    } else if (command == "text") {
        takes(1);
        if (!TextInput::current()) throw Failure("nothing takes text");
        TextInput::current()->insertText(quoted(words[1]));
        frames(1);
    } else if (command == "background") {
        takes(0);
        background();
    } else if (command == "foreground") {
        takes(0);
        foreground();
    } else if (command == "surface") {
        takes(1);
        surface(words[1]);
    } else if (command == "shot") {
        takes(1);
        shot(words[1]);
    } else if (command == "tree") {
        takes(0);
        Screen::printTree();
    } else if (command == "expect" || command == "expect-not") {
        // Two words behind the command are a label and its text, one is a text anywhere on the
        // screen; takes(1) refuses any other count.
        if (words.size() != 3) takes(1);
        if (words.size() == 3) expectLabel(words[1], quoted(words[2]), command == "expect");
        else expect(quoted(words[1]), command == "expect");
    } else if (command == "logged" || command == "logged-not") {
        takes(1);
        if (isLogged(quoted(words[1])) != (command == "logged"))
            throw Failure(command == "logged" ? "the log has no such line" : "the log has such a line");
    } else if (command == "quit") {
        takes(0);
        // `run` looks at this before it reads the next line, so the rest of the script is left
        // unread.
        quit_ = true;
    } else {
        throw Failure("unknown command");
    }
}

// Stops early when the game begins to end, so a caller cannot count on all its frames having run.
void Script::frames(int count) {
    for (int i = 0; i < count && !Director::shared()->isEnding(); ++i) {
        // Comes before the step, so that this frame already works with what has been settled for
        // its time.
        settle_(std::llround(Clock::nowExact() * 1000));
        // Frames follow each other faster than on a screen: who works beside them gets the time that he has there.
        TextureCache::waitForPrepared(FRAME);
        Audio::waitForPrepared(FRAME);
        FarmProbe::waitForSaving();
        // Most of a run's time goes into drawing, and few frames are looked at: the last one may be.
        if (i + 1 == count || i % DRAWN == 0) Director::shared()->step(FRAME);
        else Director::shared()->stepWithoutDrawing(FRAME);
        for (const auto& [message, title] : MessageBox::takeRecorded())
            std::printf("message box: %s: %s\n", title.c_str(), message.c_str());
    }
}

void Script::background() {
    if (away_) throw Failure("the game is in the background already");
    away_ = true;
    // The fingers are only forgotten, no touch is sent for them; a later `release` of one fails
    // because it is not down.
    fingers_.clear();
    Window::shared()->enterBackground();
    // Does by hand what `frames` would do, because no game time may pass here: the step is 0
    // seconds long.
    settle_(std::llround(Clock::nowExact() * 1000));
    Director::shared()->stepWithoutDrawing(0);        // paused: takes only the answers that do not wait for the player
}

void Script::foreground() {
    if (!away_) throw Failure("the game is in the foreground already");
    away_ = false;
    settle_(std::llround(Clock::nowExact() * 1000));
    const auto isFarmShown = [] { return FarmProbe::cell({0, 0}).has_value(); };
    // Has to be asked before enterForeground, which may take the farm away; afterwards nobody
    // could tell whether there was one to wait for.
    const bool played = isFarmShown();
    Window::shared()->enterForeground();
    frames(2);
    // After hours the game begins anew, and the player waits for his farm.
    for (int i = 0; played && !isFarmShown() && i < 10 * FRAMES_PER_SECOND; ++i) frames(1);
}

// As when a phone is turned or unfolded; fingers that were down are lifted from nothing.
void Script::surface(const std::string& size) {
    const std::size_t by = size.find('x');
    // "800x600" gives 800 and 600. Without an x the height is 0, which the next line refuses.
    const int width = whole(size.substr(0, by)), height = by == size.npos ? 0 : whole(size.substr(by + 1));
    if (width < 1 || height < 1 || width > 8192 || height > 8192) throw Failure("no size: " + size);
    fingers_.clear();
    if (!NativeStart::start(width, height)) throw Failure("the game cannot go on there");
    frames(1);
}

// Who taps something by its name has seen it (Touch::hasSeen): the hand waits until all that lies there has been on the screen for a
// moment. One that knows only a place is as quick as the script says.
Point Script::aim(const std::string& target) {
    if (!Screen::matcher(target)) return place(target);
    constexpr int LOOKS = 5, BETWEEN = 4;
    // Waits 20 frames at most, then the tap goes ahead without a failure. Place and node are
    // looked up anew in each round, as either may change while frames run.
    for (int i = 0; i < LOOKS; ++i) {
        const Point at = place(target);
        const unsigned seen = Frames::answerable();
        const Node* named = nodeOf(target);
        // New is a node that was not yet shown in the frame `seen`. Besides the named node, menu
        // items whose area holds the point count (distance 0), because one of them could take the
        // tap instead.
        const auto isNew = [&](const Node* node) {
            return !node->wasShownIn(seen) && (node == named || (dynamic_cast<const MenuItem*>(node) && Menu::getDistance(node,
                node->getContentSize(), {node->getScaleX(), node->getScaleY()}, at) == 0));
        };
        if (Screen::find(isNew).empty()) return at;
        frames(BETWEEN);
    }
    return place(target);
}

// Both `tap` and `drag` use finger 0 directly and do not enter it in fingers_. The frames between
// the two touches let the game see the finger held before it is lifted.
void Script::tap(Point at) {
    TouchDispatcher* touches = Director::shared()->touches();
    touches->inject(TouchPhase::Began, 0, at.x, at.y);
    frames(3);
    touches->inject(TouchPhase::Ended, 0, at.x, at.y);
    frames(2);
}

// Who names something on the farm means that: neither a button or window that lies over it, nor somebody who stands before it.
void Script::tapOnMap(const std::string& target, Point at) {
    // A cell may have no view on it; `meant` is then null, and what stands in front is not
    // compared.
    const Node* meant = target.starts_with("cell:") ? FarmProbe::viewOn(cellOf(target)) : nodeOf(target);
    const Node* front = FarmProbe::frontAt(at);
    if (meant && front && front != meant) throw Failure(target + " is hidden by " + kindOf(*front));
    // Has to exist before the tap to hear it. If something above keeps the touch for itself,
    // nothing arrives here and the command fails.
    const FarmsFingers fingers;
    tap(at);
    if (!fingers.heard()) throw Failure("something lies over " + target);
}

// Each target is looked up when the finger sets out for it, for the map may have moved by then.
bool Script::drag(const Words& targets) {
    TouchDispatcher* touches = Director::shared()->touches();
    Point at = place(targets[0]);
    touches->inject(TouchPhase::Began, 0, at.x, at.y);
    frames(2);
    // The reference keeps the operation alive through the whole drag, for its outcome is asked
    // after the finger is lifted.
    const Ref<PLOperation> carried = FarmProbe::dragged();
    bool pickedUp = carried && carried->isEnabled();
    try {
        for (std::size_t i = 1; i < targets.size(); ++i) {
            // `from` is the end of the last leg, so a `by:` target counts from there and several
            // of them add up.
            const Point from = at, to = place(targets[i], from);
            for (int step = 1; step <= FRAMES_PER_LEG; ++step) {
                // Counted from the start of the leg, so errors do not add up: from 100 to 300 the
                // finger goes 10 points a frame, and step 20 lands on the target.
                at = from + (to - from) * (static_cast<float>(step) / FRAMES_PER_LEG);
                touches->inject(TouchPhase::Moved, 0, at.x, at.y);
                frames(1);
                // Asked after each frame, since something may be picked up only on the way and be
                // let go again before the end.
                pickedUp = pickedUp || FarmProbe::isCarrying();
            }
        }
        // Checked while the finger is still down: the throw leads to the catch below, which
        // cancels the touch, so nothing is dropped there.
        if (targets.back().starts_with("cell:") && FarmProbe::isUnderShop(at)) throw Failure(targets.back() + " lies under the open shop");
    } catch (const Failure&) {
        // Without this the game would go on believing that finger 0 is down, after a leg whose
        // target was not found.
        touches->inject(TouchPhase::Cancelled, 0, at.x, at.y);
        throw;
    }
    touches->inject(TouchPhase::Ended, 0, at.x, at.y);
    frames(2);
    // Can be told only after the finger is up and the game has had its two frames to take or
    // refuse the thing.
    if (carried && carried->wasInVain()) throw Failure("nothing took or refused what was carried");
    return pickedUp;
}

// The map moves to a place on it; lists are gone through from their start until they show the rest.
void Script::look(const std::string& target) {
    // A class is looked for on the farm only, never in a list.
    if (target.starts_with("cell:") || target.starts_with("class:")) {
        if (!FarmProbe::look(cellOf(target))) throw Failure("no farm is shown");
        return frames(2);
    }
    // Held by reference because frames run in the loop and the game may drop a list meanwhile. A
    // list that does not have the target stays scrolled to its end.
    for (const Ref<TableView>& list : Screen::lists()) {
        const bool across = list->getDirection() == ScrollDirection::Horizontal;
        // The two directions begin at opposite ends of their offsets: a horizontal list at the
        // greatest, a vertical one at the least.
        const Point start = across ? list->maxOffset() : list->minOffset(), end = across ? list->minOffset() : list->maxOffset();
        const Point way = end - start;
        // Rounded up so that no step exceeds PER_LOOK: a way of 200 points gives 3 steps, thus 4
        // looks about 67 points apart. A list with no way to go gets one look, and the division by
        // 0 steps is avoided below.
        const int steps = static_cast<int>(std::ceil(way.length() / PER_LOOK));
        for (int step = 0; step <= steps; ++step) {
            list->setContentOffset(start + way * (steps == 0 ? 0 : static_cast<float>(step) / static_cast<float>(steps)));
            frames(1);
            const Node* node = nodeOf(target, list.get());
            if (!node) continue;
            const Size view = list->getContentSize();
            // How far the node's middle lies from the middle of the list's view. Taking it from
            // the offset brings the node to the middle, but only along the direction in which the
            // list scrolls.
            const Point off = list->convertToNodeSpace(Screen::middle(node)) - Point{view.width / 2, view.height / 2};
            list->setContentOffset(list->getContentOffset() - (across ? Point{off.x, 0} : Point{0, off.y}));
            return frames(1);
        }
    }
    throw Failure("no list shows " + shownName(target));
}

void Script::shot(const std::string& file) {
    const Size frame = Director::shared()->getFrameSize();
    // The size is in pixels of the frame, not in window points, as it has to fit what readPixels
    // delivers.
    Image picture{static_cast<int>(frame.width), static_cast<int>(frame.height), Window::shared()->readPixels()};
    if (picture.pixels.empty() || !picture.savePng(file.c_str())) throw Failure("the picture cannot be written");
}

void Script::expect(const std::string& text, bool shown) {
    // findText also accepts a part of a text: with "Store" on the screen, `expect "Sto"` holds and
    // `expect-not "Sto"` fails.
    if ((Screen::findText(text) != nullptr) != shown) throw Failure(shown ? "this is not on the screen" + butWhat() : "the text is shown");
}

// Of one label the whole text counts. It has to be there either way, for a name that is misspelt would never be shown.
void Script::expectLabel(const std::string& target, const std::string& text, bool same) {
    const Node* label = nodeOf(target);
    const std::string* shown = label ? Screen::textOf(label) : nullptr;
    // Tells apart a name that finds nothing and one that finds a node without a text; both fail
    // for `expect-not` too.
    if (!shown) throw Failure(target + (label ? " is no label" : " is not on the screen" + butWhat()));
    if ((*shown == text) != same) throw Failure(target + " shows \"" + *shown + '"');
}
