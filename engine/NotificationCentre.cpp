/*
 * Keeps one list of observers for the whole process and calls those whose name equals the posted
 * one. Observing removes an entry with the same target and name first, so such a pair is called
 * once for each post. The list owns the entries; the vector beside it only borrows them, to search
 * when removing.
 */
#include "engine/NotificationCentre.h"

#include "engine/Hold.h"
#include "engine/PassList.h"

namespace {

struct Observer : PassEntry {
    std::string name;
    Handler<Object*> handler;
};

struct ObserverState {
    PassList<Observer> list;
    std::vector<Observer*> observers;
};

ObserverState& observerState() {
    static ObserverState instance;
    return instance;
}

void removeIf(auto matches) {
    std::erase_if(observerState().observers, [&](Observer* observer) {
        if (!matches(*observer)) return false;
        // Both go in one step, so that the vector keeps no pointer to an entry the list has given
        // up.
        observerState().list.remove(observer);
        return true;
    });
}

}

void NotificationCentre::observe(std::string_view name, const Handler<Object*>& handler) {
    remove(handler.target, name);
    auto observer = std::make_unique<Observer>();
    observer->name = name;
    observer->handler = handler;
    observerState().observers.push_back(observerState().list.add(std::move(observer)));
}

void NotificationCentre::remove(const Object* target, std::string_view name) {
    removeIf([&](const Observer& observer) { return observer.handler.target == target && observer.name == name; });
}

void NotificationCentre::post(std::string_view name, Object* object) {
    const Hold sender(object);
    // Copied, for a handler may change the text behind the view while later observers must still
    // be compared with it.
    const std::string posted(name);
    observerState().list.pass([&](const Observer& observer) {
        if (observer.name != posted) return;
        const Hold hold(observer.handler.target);
        observer.handler.call(object);
    });
}

void NotificationCentre::clear() { removeIf([](const Observer&) { return true; }); }
