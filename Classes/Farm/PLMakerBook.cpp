#include "PLMakerBook.h"

#include "PLMakerOperationModel.h"
#include "WTArray.h"
#include "WTMap.h"

#include <algorithm>
#include <vector>

PLMakerBook::PLMakerBook() : records_(makeRef<WTMap>()) {}
PLMakerBook::~PLMakerBook() = default;

WTArray* PLMakerBook::recordsOf(const std::string& makerCid) const { return records_->getValueForKey<WTArray>(makerCid); }

bool PLMakerBook::loadArrayFromServer(const WTArray* records) {
    std::vector<Ref<PLMakerOperationModel>> sorted;
    for (std::size_t i = 0; records && i < records->count(); ++i) {
        const Ref<PLMakerOperationModel> record = makeRef<PLMakerOperationModel>();
        if (!record->populate(dynamic_cast<const WTMap*>(records->getValueAtIndex(i)))) return false;
        sorted.push_back(record);
    }
    std::ranges::stable_sort(sorted, {}, [](const Ref<PLMakerOperationModel>& record) { return record->getOrderId(); });
    for (const auto& record : sorted) {
        Ref<WTArray> own = recordsOf(record->getMakerId());
        if (!own) records_->setKeyValue(record->getMakerId(), own = makeRef<WTArray>());
        own->addValue(record);
    }
    return true;
}
