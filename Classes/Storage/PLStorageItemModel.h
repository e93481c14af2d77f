// How many of one good lie in one storage.
#pragma once

#include "PLRecord.h"

#include <string>

class PLStorageItemModel : public PLRecord {
public:
    static constexpr int MOST = 65535;
    PLStorageItemModel() = default;
    PLStorageItemModel(std::string metaId, int count, std::string storageId, std::string cid);
    bool populate(const WTMap* map);
    WTMap* getMapR() const override;
    WTMap* getLogMapR() const;
    std::string getAsJSON() const;

    const std::string& getClientId() const { return cid_; }
    const std::string& getMetaId() const { return metaId_; }
    const std::string& getStorageId() const { return storageId_; }
    int getCount() const { return count_; }
    void setCount(int count);                         // held between 0 and the most a record can say

private:
    std::string cid_, metaId_, storageId_;
    int count_ = 0;
};
