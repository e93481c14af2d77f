/*
 * Collects touches and pinches as they come and delivers them once a frame. dispatchPending() cuts
 * the queue into events of one phase; dispatch() offers each finger to the targeted handlers in
 * their order until one swallows it, and hands the rest together to the multi-touch handlers.
 * Later phases go to those who claimed the finger. Any call may add or remove handlers, take a
 * finger over or cancel all, so loops run over copies, removed handlers carry a flag, and fingers
 * are looked up again after each call. The tap memory is told of what was pressed and what
 * changed.
 */
#include "engine/TouchDispatcher.h"

#include "engine/Frames.h"
#include "engine/Hold.h"
#include "engine/Node.h"
#include "engine/TapMemory.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// One record is shared by the list, the claims and the copies being walked, so a flag set here is
// seen in all of them.
struct TouchHandler {
    TouchDelegate* delegate;
    Object* object;          // behind the delegate: what to hold during calls; null for none
    int priority;
    // Rises with each registration. It settles the order among equal priorities and tells who was
    // there when a finger began.
    unsigned registration;
    bool multi, swallow;
    bool removed = false;
};
using HandlerRef = std::shared_ptr<TouchHandler>;

// Lives from the beginning of a touch until its end or cancellation has been delivered.
struct Finger {
    Ref<Touch> touch;
    // In the order of claiming. The one who swallows comes last, as nobody is asked after it.
    std::vector<HandlerRef> claimers;
    unsigned heardBy = 0;    // registrations up to this one saw it begin
    bool swallowed = false;  // to its end, even when the swallower leaves
    bool opened = false;     // as it began or ended, something came that takes fingers, or what had this one went
};

struct Input {
    TouchPhase phase;
    int id;
    Point location;
};

struct Pinch {
    Point centre;
    float factor;
};

// Lower priority first, among equals the later registration.
bool isBefore(const HandlerRef& a, const HandlerRef& b) {
    return a->priority != b->priority ? a->priority < b->priority : a->registration > b->registration;
}

}

struct TouchDispatcher::Impl {
    explicit Impl(TapMemory& memory) : taps(memory) {}

    TapMemory& taps;
    std::vector<HandlerRef> handlers;   // in order of their turn
    std::vector<Finger> fingers;
    std::vector<Input> pending;
    std::vector<Pinch> pinches;
    const Node* only = nullptr;      // the tree that hears fingers; null: all do
    unsigned registrations = 0;
    unsigned heard = 0;              // the last frame that was on the screen while fingers did something

    // A delegate has at most one record in the list, since add() replaces the former one.
    auto find(const TouchDelegate* delegate) {
        return std::find_if(handlers.begin(), handlers.end(), [&](const HandlerRef& handler) { return handler->delegate == delegate; });
    }

    // The pointer leads into the vector: ask again after any call to a handler, which may have
    // removed fingers.
    Finger* finger(int id) {
        const auto found = std::find_if(fingers.begin(), fingers.end(), [&](const Finger& f) { return f.touch->getID() == id; });
        return found == fingers.end() ? nullptr : &*found;
    }

    // Climbs from the handler's node towards the confining tree. Without one, null equals null and
    // all hear; with one, an object that is no node hears nothing.
    bool hears(const TouchHandler& handler) const {
        const auto* node = only ? dynamic_cast<const Node*>(handler.object) : nullptr;
        while (node && node != only) node = node->getParent();
        return node == only;
    }

    void insert(HandlerRef handler) {
        handlers.insert(std::upper_bound(handlers.begin(), handlers.end(), handler, isBefore), std::move(handler));
    }

    // Adding a delegate again replaces its record: it loses its claims and, with a new
    // registration, counts as one who came later.
    void add(TouchDelegate* delegate, int priority, bool multi, bool swallow) {
        const auto former = find(delegate);
        if (former != handlers.end()) {
            (*former)->removed = true;
            handlers.erase(former);
        }
        insert(std::make_shared<TouchHandler>(
            TouchHandler{delegate, dynamic_cast<Object*>(delegate), priority, ++registrations, multi, swallow}));
    }

    void callTargeted(Finger& finger, Event& event) {
        // Keeps the touch alive when a handler's call ends with the finger being dropped.
        const Ref<Touch> touch = finger.touch;
        if (event.phase == TouchPhase::Began) return offer(touch, event);
        const std::vector<HandlerRef> claimers = finger.claimers;   // calls may change the fingers
        for (const HandlerRef& handler : claimers) {
            // An earlier claimer may have taken the finger over in its call; the others got their
            // cancellation there and must not hear this phase too.
            const Finger* now = this->finger(touch->getID());
            if (handler->removed || (now && std::find(now->claimers.begin(), now->claimers.end(), handler) == now->claimers.end()))
                continue;
            const Hold hold(handler->object);
            if (event.phase == TouchPhase::Moved) handler->delegate->ccTouchMoved(touch, &event);
            else if (event.phase == TouchPhase::Ended) handler->delegate->ccTouchEnded(touch, &event);
            else handler->delegate->ccTouchCancelled(touch, &event);
        }
    }

    bool claims(const HandlerRef& handler, const Touch* touch) {
        const Finger* known = finger(touch->getID());
        return known && std::find(known->claimers.begin(), known->claimers.end(), handler) != known->claimers.end();
    }

    void offer(const Ref<Touch>& touch, Event& event) {
        const std::vector<HandlerRef> now = handlers;   // who registers meanwhile starts with the next event
        for (const HandlerRef& handler : now) {
            if (handler->multi || handler->removed || !hears(*handler)) continue;
            const Hold hold(handler->object);
            if (!handler->delegate->ccTouchBegan(touch, &event)) continue;
            Finger* finger = this->finger(touch->getID());
            if (!finger) return;   // all were cancelled in the call
            // Whoever left during its own call gets no later phases. If it swallows, the finger is
            // still used up, so that nothing behind it reacts to the same press.
            if (!handler->removed) finger->claimers.push_back(handler);
            else if (handler->swallow) finger->opened = true;
            // A claim without swallowing shares the finger: the next handlers are asked as well.
            if (!handler->swallow) continue;
            finger->swallowed = true;
            return;
        }
    }

    // The touches are bare pointers, so the caller has to hold them during the calls.
    void callMulti(const std::vector<Touch*>& all, Event& event) {
        if (all.empty()) return;
        const std::vector<HandlerRef> now = handlers;
        for (const HandlerRef& handler : now) {
            if (!handler->multi || handler->removed || !hears(*handler)) continue;
            std::vector<Touch*> touches;
            for (Touch* touch : all) {
                const Finger* known = finger(touch->getID());
                // A handler gets no phases of a finger whose beginning it missed. With heardBy 12,
                // registration 12 hears the finger and 13 does not. The two touches of a pinch
                // have no Finger and go to everybody.
                if (!known || known->heardBy >= handler->registration) touches.push_back(touch);
            }
            if (touches.empty()) continue;
            const Hold hold(handler->object);
            switch (event.phase) {
            case TouchPhase::Began: handler->delegate->ccTouchesBegan(touches, &event); break;
            case TouchPhase::Moved: handler->delegate->ccTouchesMoved(touches, &event); break;
            case TouchPhase::Ended: handler->delegate->ccTouchesEnded(touches, &event); break;
            case TouchPhase::Cancelled: handler->delegate->ccTouchesCancelled(touches, &event); break;
            }
        }
    }

    // Fingers that rest have no way behind them any more.
    void restFingers() const { for (const Finger& finger : fingers) finger.touch->moveTo(finger.touch->getLocation()); }

    // When a swallowing handler goes, what lay behind it is open to the next tap, so the tap
    // memory is told and the fingers it had claimed are marked.
    void left(const HandlerRef& handler) {
        if (!handler->swallow) return;
        taps.left(handler->registration);
        for (Finger& finger : fingers)
            if (std::find(finger.claimers.begin(), finger.claimers.end(), handler) != finger.claimers.end()) finger.opened = true;
    }

    // Inputs of one phase are one event.
    void dispatch(TouchPhase phase, const Input* first, const Input* last) {
        const bool asks = phase == TouchPhase::Began || phase == TouchPhase::Ended;    // who drags something over the farm asks for nothing
        if (asks) taps.beginAnswer();
        Event event{phase};
        // These references outlast the fingers, which are erased before the end or by a
        // cancelAll() in a call.
        std::vector<Ref<Touch>> touches;
        restFingers();                                // the way of an earlier event is not this one's too
        for (const Input* input = first; input != last; ++input) {
            // Takes the count before anybody is called, so a handler registered in answer to this
            // finger has a higher number than its heardBy.
            if (phase == TouchPhase::Began) fingers.push_back({taps.comesDown(input->id, input->location), {}, registrations});
            else if (const Finger* known = finger(input->id)) known->touch->moveTo(input->location);
            else continue;
            touches.push_back(finger(input->id)->touch);
        }
        std::vector<Touch*> open;
        const unsigned before = registrations;
        for (Touch* touch : touches) {
            if (Finger* known = finger(touch->getID())) {
                // Told before the call, in which the handler may leave or the claims may change.
                // The last claimer is the one that swallowed the finger.
                if (phase == TouchPhase::Ended && known->swallowed && !known->claimers.empty() && touch->isTap())
                    taps.tapped(known->claimers.back()->registration, touch);
                callTargeted(*known, event);
            }
            // The call may have swallowed or dropped the finger; what is still open goes to the
            // multi-touch handlers in one event.
            const Finger* known = finger(touch->getID());
            if (known && !known->swallowed) open.push_back(touch);
        }
        callMulti(open, event);
        // Not only buttons open what a second tap would hit.
        for (Touch* touch : touches) {
            Finger* known = phase == TouchPhase::Moved ? nullptr : finger(touch->getID());
            if (!known) continue;
            // A higher count means that somebody registered during these calls, so something new
            // may lie under the finger.
            if (registrations != before) known->opened = true;
            // The mark may stem from the beginning of the touch or from its end; it is reported
            // once, as the tap is over.
            if (phase == TouchPhase::Ended && known->opened && touch->isTap()) taps.changedScreen(touch);
        }
        // Erased after the last call, because callMulti() still needs heardBy to choose the
        // listeners.
        if (phase != TouchPhase::Began && phase != TouchPhase::Moved)
            std::erase_if(
                fingers, [&](const Finger& f) { return std::find(touches.begin(), touches.end(), f.touch.get()) != touches.end(); });
        if (asks) taps.endAnswer();
    }

    // Offers the step to the handlers in their order: the first that scrolls uses it up, and a
    // swallowing one may block it. If neither happens, two touches imitate the pinch for the
    // multi-touch handlers.
    void play(const Pinch& pinch) {
        if (only) return;
        const std::vector<HandlerRef> now = handlers;         // a list makes rows as it scrolls, which register their buttons
        for (const HandlerRef& handler : now) {
            if (handler->removed) continue;
            const Hold hold(handler->object);
            if (handler->delegate->scrollByWheel(pinch.centre, pinch.factor)) return;
            if (handler->swallow && handler->delegate->blocksWheel(pinch.centre)) return;
        }
        constexpr float SPREAD = 100;
        const auto left = makeRef<Touch>(-1, pinch.centre - Point{SPREAD, 0});
        const auto right = makeRef<Touch>(-2, pinch.centre + Point{SPREAD, 0});
        const std::vector<Touch*> both{left, right};
        const auto send = [&](TouchPhase phase, float spread) {
            left->moveTo(pinch.centre - Point{spread, 0});
            right->moveTo(pinch.centre + Point{spread, 0});
            Event event{phase};
            callMulti(both, event);
        };
        // The touches start 200 points apart. A factor of 1.5 moves them to 300 in the one Moved
        // event; the end comes at the same place, so its delta is 0.
        send(TouchPhase::Began, SPREAD);
        send(TouchPhase::Moved, SPREAD * pinch.factor);
        send(TouchPhase::Ended, SPREAD * pinch.factor);
    }
};

TouchDispatcher::TouchDispatcher(TapMemory& taps) : impl_(std::make_unique<Impl>(taps)) {}

TouchDispatcher::~TouchDispatcher() = default;

void TouchDispatcher::add(TouchDelegate* handler, int priority, bool swallow) { impl_->add(handler, priority, false, swallow); }

void TouchDispatcher::addMulti(TouchDelegate* handler, int priority) { impl_->add(handler, priority, true, false); }

void TouchDispatcher::remove(TouchDelegate* handler) {
    const auto found = impl_->find(handler);
    if (found == impl_->handlers.end()) return;
    // Keeps the record beyond the erasure. Loops that are under way hold it too, and skip it by
    // its flag.
    const HandlerRef gone = *found;
    gone->removed = true;
    impl_->handlers.erase(found);
    impl_->left(gone);
}

void TouchDispatcher::setPriority(TouchDelegate* handler, int priority) {
    const auto found = impl_->find(handler);
    if (found == impl_->handlers.end() || (*found)->priority == priority) return;
    // The same record moves, so claims and registration remain: back at its old priority, the
    // handler has its old place among equals.
    HandlerRef moved = *found;
    impl_->handlers.erase(found);
    moved->priority = priority;
    impl_->insert(std::move(moved));
}

// Makes one listener the sole owner of a finger, for instance when a press turns into scrolling.
// Allowed to a targeted handler that has claimed it, or to a multi-touch handler while nobody has
// swallowed it. The others get a cancellation.
void TouchDispatcher::takeOver(TouchDelegate* handler, Touch* touch) {
    Finger* finger = touch ? impl_->finger(touch->getID()) : nullptr;
    // An older touch may have had the same id; it must not take hold of the present finger.
    if (!finger || finger->touch != touch) return;
    const auto owner =
        std::find_if(finger->claimers.begin(), finger->claimers.end(), [&](const HandlerRef& other) { return other->delegate == handler; });
    const auto known = impl_->find(handler);
    const bool multi = known != impl_->handlers.end() && (*known)->multi && !finger->swallowed;
    if (!multi && owner == finger->claimers.end()) return;
    // The new list is built from `owner` before the claims are replaced. After that the iterator
    // is invalid, which is why the next line goes by front().
    std::vector<HandlerRef> others = std::exchange(finger->claimers, multi ? std::vector<HandlerRef>{} : std::vector{*owner});
    if (!multi) std::erase(others, finger->claimers.front());
    // If the finger was open until now, multi-touch handlers have been following it. They will
    // hear no more of it, so they are cancelled at the end.
    const bool wasOpen = !multi && !std::exchange(finger->swallowed, true);
    touch->settle();
    impl_->taps.scrolled();
    // From the first call on, `finger` may be invalid; the loop relies on the copied claims and on
    // this reference.
    const Ref<Touch> keep(touch);
    Event event{TouchPhase::Cancelled};
    for (const HandlerRef& other : others) {
        if (other->removed) continue;
        const Hold hold(other->object);
        other->delegate->ccTouchCancelled(touch, &event);
    }
    if (wasOpen) impl_->callMulti({touch}, event);
}

// True when somebody else claimed the finger first. A finger without claims, or one whose first
// claimer is the handler itself, counts as not shared.
bool TouchDispatcher::isShared(const TouchDelegate* handler, const Touch* touch) const {
    const Finger* finger = touch ? impl_->finger(touch->getID()) : nullptr;
    return finger && !finger->claimers.empty() && finger->claimers.front()->delegate != handler;
}

// Calls nobody; the input waits for dispatchPending().
void TouchDispatcher::inject(TouchPhase phase, int id, float x, float y) {
    auto& pending = impl_->pending;
    if (phase == TouchPhase::Moved) {
        // Moves to 10, 20 and 30 within a frame become one step to 30. Only the latest input of
        // this finger counts, so a move is not merged past a beginning or an end.
        const auto last = std::find_if(pending.rbegin(), pending.rend(), [&](const Input& input) { return input.id == id; });
        if (last != pending.rend() && last->phase == TouchPhase::Moved) {
            last->location = {x, y};
            return;
        }
    }
    pending.push_back({phase, id, {x, y}});
}

void TouchDispatcher::dispatchPending() {
    // Frames are counted here even without input, so this has to run once in every frame.
    Frames::count();
    impl_->restFingers();
    if (impl_->pending.empty() && impl_->pinches.empty()) return;
    impl_->heard = Frames::next() - 1;
    std::vector<Input> inputs;
    // What handlers inject meanwhile waits for the next frame. If they cancel all, the moves and
    // ends left in this batch find no finger and are passed over.
    inputs.swap(impl_->pending);
    // Began 1, Began 2, Moved 1, Ended 1 become three events: both beginnings together, then the
    // move, then the end.
    for (std::size_t first = 0, last; first < inputs.size(); first = last) {
        const TouchPhase phase = inputs[first].phase;
        last = first + 1;
        if (phase == TouchPhase::Began) {
            // The end of a known finger got lost.
            if (const Finger* known = impl_->finger(inputs[first].id)) {
                // Its former listeners get a cancellation at the last known place before the id is
                // used again.
                const Input end{TouchPhase::Cancelled, inputs[first].id, known->touch->getLocation()};
                impl_->dispatch(end.phase, &end, &end + 1);
            }
        }
        // A finger appears once in an event; its second input of the same phase opens the next
        // one.
        const auto isNew = [&](const Input& input) {
            return std::none_of(inputs.data() + first, inputs.data() + last, [&](const Input& other) { return other.id == input.id; });
        };
        while (last < inputs.size() && inputs[last].phase == phase && isNew(inputs[last])
               && (phase != TouchPhase::Began || !impl_->finger(inputs[last].id))) ++last;
        impl_->dispatch(phase, inputs.data() + first, inputs.data() + last);
    }
    std::vector<Pinch> pinches;
    // Emptied even while fingers are down: such pinches are dropped rather than played later.
    pinches.swap(impl_->pinches);
    if (impl_->fingers.empty()) for (const Pinch& pinch : pinches) impl_->play(pinch);
}

void TouchDispatcher::pinch(Point centre, float factor) {
    // Zero, negative and infinite factors and NaN are dropped, as no spread of two fingers
    // corresponds to them.
    if (factor > 0 && std::isfinite(factor)) impl_->pinches.push_back({centre, factor});
}

void TouchDispatcher::confineTo(const Node* tree) {
    // Cancelled before the limit applies, or multi-touch handlers outside the tree would miss the
    // end of their fingers.
    cancelAll();
    impl_->only = tree;
}

// One that this frame has not told of yet counts too.
bool TouchDispatcher::mayInterrupt(double seconds) const {
    // With 0.3 s: no finger is down or waiting, and the last frame with input is at least that
    // old.
    return impl_->fingers.empty() && impl_->pending.empty() && impl_->heard <= Frames::before(seconds);
}

// Drops what is queued, then cancels all fingers in one event where they are. The list is copied
// first, as dispatch() erases the fingers.
void TouchDispatcher::cancelAll() {
    impl_->pending.clear();
    impl_->pinches.clear();
    std::vector<Input> inputs;
    for (const Finger& finger : impl_->fingers)
        inputs.push_back({TouchPhase::Cancelled, finger.touch->getID(), finger.touch->getLocation()});
    if (!inputs.empty()) impl_->dispatch(TouchPhase::Cancelled, inputs.data(), inputs.data() + inputs.size());
}
