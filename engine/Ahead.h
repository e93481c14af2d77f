// Makes things of files on a thread of its own, ahead of their use. Whoever needs one takes it; what has not begun by
// then he makes himself, so that nobody waits for more than the one file in work.
#pragma once

#include "engine/Files.h"

#include <SDL_thread.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <exception>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

// A Thing tells by `bytes()` what it takes of the memory. One that has `pack()` and `isPacked()` can wait in less.
template <class Thing>
class Ahead {
public:
    using Make = std::optional<Thing> (*)(const std::string& file);      // runs on the thread; nothing when it fails
    // The thread rests while things of so many bytes wait to be taken. Those that can be packed may take a quarter more: what
    // comes then is packed at once, for it is needed last.
    Ahead(Make make, std::size_t most) : make_(make), most_(most) {}
    ~Ahead() { clear(); }
    Ahead(const Ahead&) = delete;
    Ahead& operator=(const Ahead&) = delete;

    void prepare(const std::vector<std::string>& files) {
        const std::lock_guard guard(lock_);
        for (const std::string& file : files)
            if (!file.empty() && file != current_ && !made_.contains(file) && std::ranges::find(waiting_, file) == waiting_.end())
                waiting_.push_back(file);
        if (waiting_.empty()) return;
        if (!thread_.joinable())
            thread_ = std::thread([this] {
                run();
                SDL_TLSCleanup();     // what its decoders noted of a broken file, for SDL did not make this thread
            });
        changed_.notify_all();
    }

    // The same without what is loaded already: things by file, some of them by that of an asset's copy. Nobody would take
    // them a second time, and they would wait for it for good.
    template <class Loaded>
    void prepare(std::vector<std::string> files, const Loaded& loaded) {
        std::set<std::string, std::less<>> assets;
        for (const auto& entry : loaded) assets.insert(Files::assetOf(entry.first));
        std::erase_if(files, [&assets](const std::string& file) { return assets.contains(file); });
        prepare(files);
    }

    std::optional<Thing> take(std::string_view file) {
        std::unique_lock guard(lock_);
        changed_.wait(guard, [&] { return current_.empty() || current_ != file; });     // "" is nobody's picture
        std::erase(waiting_, file);
        const auto found = made_.find(file);
        if (found == made_.end()) return std::nullopt;
        std::optional<Thing> thing(std::move(found->second));
        held_ -= thing->bytes();
        made_.erase(found);
        changed_.notify_all();
        return thing;
    }

    // From now on the thread packs what waits, before it makes more.
    void pack() {
        const std::lock_guard guard(lock_);
        packing_ = true;
        changed_.notify_all();
    }

    // Waits until there is nothing to do, but no longer than so many seconds.
    void wait(double seconds) {
        std::unique_lock guard(lock_);
        changed_.wait_for(guard, std::chrono::duration<double>(seconds), [this] { return current_.empty() && !hasWork(); });
    }

    // Forgets all, and ends the thread.
    void clear() {
        std::unique_lock guard(lock_);
        ending_ = true;
        waiting_.clear();
        changed_.notify_all();
        std::thread ended = std::move(thread_);
        guard.unlock();
        if (ended.joinable()) ended.join();
        guard.lock();
        ending_ = false;
        made_.clear();
        held_ = 0;
    }

private:
    static bool isLoose(const Thing& thing) {
        if constexpr (requires { thing.isPacked(); }) return !thing.isPacked();
        else return false;
    }
    static void pack(Thing& thing) {
        if constexpr (requires { thing.pack(); }) thing.pack();
    }
    auto findLoose() const {
        return packing_ ? std::ranges::find_if(made_, [](const auto& entry) { return isLoose(entry.second); }) : made_.end();
    }
    std::size_t room() const {
        if constexpr (requires(Thing& thing) { thing.pack(); }) return most_ + most_ / 4;
        else return most_;
    }
    bool hasWork() const { return (!waiting_.empty() && held_ < room()) || findLoose() != made_.end(); }

    void run() {
        std::unique_lock guard(lock_);
        while (true) {
            changed_.wait(guard, [this] { return ending_ || hasWork(); });
            if (ending_) return;
            std::optional<Thing> thing;
            if (const auto loose = findLoose(); loose != made_.end()) {
                auto entry = made_.extract(loose);
                current_ = std::move(entry.key());
                thing = std::move(entry.mapped());
                held_ -= thing->bytes();
            } else {
                current_ = std::move(waiting_.front());
                waiting_.pop_front();
            }
            const bool packs = packing_ || held_ >= most_;
            guard.unlock();
            // Without memory for it, for example. Whoever needs it tries again himself; ahead of time nothing may end the game.
            try {
                if (!thing) thing = make_(current_);
                if (thing && packs) pack(*thing);
            } catch (const std::exception&) {
                thing.reset();
            }
            guard.lock();
            if (thing) {
                held_ += thing->bytes();
                made_.emplace(std::move(current_), std::move(*thing));
            }
            current_.clear();
            changed_.notify_all();
        }
    }

    const Make make_;
    const std::size_t most_;
    std::mutex lock_;
    std::condition_variable changed_;
    std::deque<std::string> waiting_;
    std::string current_;                             // in work; changed by the thread alone
    std::map<std::string, Thing, std::less<>> made_;
    std::size_t held_ = 0;
    bool ending_ = false, packing_ = false;
    std::thread thread_;
};
