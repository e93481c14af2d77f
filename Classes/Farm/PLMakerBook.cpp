/*
 * Keeps one list of records per maker, under the maker's client id. Loading sorts the records by
 * number before they are handed out to the lists; afterwards append adds at the end and
 * removeFirst takes from the front, so a list stays in the order of its numbers. Additions, if
 * asked for, and removals are reported to the delta manager.
 */
#include "PLMakerBook.h"

#include "PLDeltaManager.h"
#include "PLMakerOperationModel.h"
#include "WTArray.h"
#include "WTMap.h"

#include <algorithm>
#include <limits>
#include <vector>

PLMakerBook::PLMakerBook(pl_kObjectType kind) : records_(makeRef<WTMap>()), kind_(kind) {}
PLMakerBook::~PLMakerBook() = default;

WTArray* PLMakerBook::recordsOf(const std::string& makerCid) const { return records_->getValueForKey<WTArray>(makerCid); }

// Makes the list on first use. It stays when its last record is removed, so readers of recordsOf
// must expect both null and an empty list.
WTArray* PLMakerBook::madeListOf(const std::string& makerCid) {
    if (!recordsOf(makerCid)) records_->setKeyValue(makerCid, makeRef<WTArray>());
    return recordsOf(makerCid);
}

bool PLMakerBook::loadArrayFromServer(const WTArray* records) {
    std::vector<Ref<PLMakerOperationModel>> sorted;
    for (std::size_t i = 0; records && i < records->count(); ++i) {
        const Ref<PLMakerOperationModel> record = makeRef<PLMakerOperationModel>();
        // All records are read before one is added, so a failure leaves the book as it was.
        if (!record->populate(dynamic_cast<const WTMap*>(records->getValueAtIndex(i)))) return false;
        sorted.push_back(record);
    }
    // Stable, so records with equal numbers keep their saved order.
    std::ranges::stable_sort(sorted, {}, [](const Ref<PLMakerOperationModel>& record) { return record->getOrderId(); });
    for (const auto& record : sorted) madeListOf(record->getMakerId())->addValue(record);
    return true;
}

void PLMakerBook::append(PLMakerOperationModel* record, bool recordChange) {
    WTArray* own = madeListOf(record->getMakerId());
    const auto* last = own->count() > 0 ? own->getValueAtIndex<PLMakerOperationModel>(own->count() - 1) : nullptr;
    // After 3 and 4 comes 5, even if 1 and 2 are gone. At the largest int the number stays there
    // instead of overflowing.
    record->setOrderId(last ? std::min(last->getOrderId(), std::numeric_limits<int>::max() - 1) + 1 : 1);
    own->addValue(record);
    if (recordChange) PLDeltaManager::sharedDeltaManager(true)->addObject(record, kind_);
}

void PLMakerBook::removeFirst(const std::string& makerCid) {
    const WTArray* own = recordsOf(makerCid);
    if (own && own->count() > 0) remove(own->getValueAtIndex<PLMakerOperationModel>(0));
}

void PLMakerBook::remove(const PLMakerOperationModel* record) {
    WTArray* own = recordsOf(record->getMakerId());
    for (std::size_t i = 0; own && i < own->count(); ++i) {
        // Compares the object itself: an equal copy is not found, and then nothing is removed or
        // reported.
        if (own->getValueAtIndex(i) != record) continue;
        // Reported before the deletion, as the list may hold the last reference to the record.
        PLDeltaManager::sharedDeltaManager(true)->removeObject(record, kind_);
        return own->deleteValueAtIndex(i);
    }
}

void PLMakerBook::forget(const std::string& makerCid) { records_->deleteValueForKey(makerCid); }
