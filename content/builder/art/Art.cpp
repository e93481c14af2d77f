/*
 * Collects the pictures or sounds as named works and makes those whose input has changed.
 * drawPictures and makeSounds fill one list and hand it to makeAll, where threads take works from
 * a shared counter, compare the hash of the input and write the result. A failed work does not
 * stop the others: the messages are gathered under a lock and thrown as one error at the end.
 */
#include "Art.h"
#include "Buildings.h"
#include "Item.h"
#include "Output.h"
#include "Pictures.h"
#include <atomic>
#include <exception>
#include <set>
#include <stdexcept>
#include <thread>

namespace {

void makeAll(const art::Pictures& pictures, Output& output) {
    std::atomic<std::size_t> next{0};
    std::mutex mutex;
    std::set<std::string> failures;                   // a row has several pictures
    const auto work = [&] {
        // The atomic increment gives out an index once, so no two threads make the same work.
        for (std::size_t i; (i = next++) < pictures.works.size();) {
            const auto& one = pictures.works[i];
            const std::uint64_t hash = Output::hash(one.input);
            if (!output.stale(one.name, hash)) continue;
            try {
                output.write(one.name, one.make(), hash);
            } catch (const std::exception& problem) {
                const std::lock_guard lock(mutex);
                failures.insert((one.row.empty() ? one.name : one.row) + ": " + problem.what() + "\n");
            }
        }
    };
    std::vector<std::jthread> threads;
    // Counts from 1 because the calling thread works too. hardware_concurrency may return 0, and
    // then the caller works alone.
    for (unsigned i = 1; i < std::max(1u, std::thread::hardware_concurrency()); ++i) threads.emplace_back(work);
    work();
    // Destroying the threads joins them. It must come before failures is read, for that is done
    // without the lock.
    threads.clear();
    if (failures.empty()) return;
    std::string all = "this could not be made:\n";
    for (const std::string& failure : failures) all += failure;
    throw std::runtime_error(all);
}

}

void drawPictures(const std::vector<Item>& items, Output& output) {
    art::Pictures all;
    art::addInterface(all);
    art::addHud(all);
    art::addSigns(all);
    art::addMap(all);
    art::addScenery(all);
    art::addLoading(all);
    all.allSharp = true;
    art::addFigures(all);
    all.allSharp = false;
    art::addStory(all);
    art::addLessons(all);
    art::addTrain(all);
    all.file("Arial Rounded MT Bold.ttf", [] { return art::fontFile(); });
    art::addItems(items, all);
    makeAll(all, output);
}

void makeSounds(const std::vector<Item>& items, Output& output) {
    art::Pictures all;
    art::addSounds(items, all);
    makeAll(all, output);
}

std::string borrowedArt(const Item& item) {
    if (item.art != "building") return "";
    const bool drawn = art::isMakerDrawn(item.number()), heard = art::hasMakerSound(item.number());
    return drawn ? heard ? "" : "sound" : heard ? "picture" : "picture and sound";
}
