// Records of all makers in the order of their numbers: what queues and what is finished are kept alike. Numbers grow
// along a maker's list and begin at 1 whenever it is empty.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <string>

class PLMakerOperationModel;
class WTArray;
class WTMap;

class PLMakerBook : public WTObject {
public:
    ~PLMakerBook() override;
    // The saved section; false at the first record that cannot be read.
    bool loadArrayFromServer(const WTArray* records);

protected:
    explicit PLMakerBook(pl_kObjectType kind);        // under which the changes are recorded
    WTArray* recordsOf(const std::string& makerCid) const;            // null when there never was one
    // At the end of its maker's list, with the next number
    void append(PLMakerOperationModel* record, bool recordChange);
    void removeFirst(const std::string& makerCid);
    void remove(const PLMakerOperationModel* record);
    // In memory only: the saved game keeps them.
    void forget(const std::string& makerCid);
    Ref<WTMap> records_;

private:
    WTArray* madeListOf(const std::string& makerCid);
    pl_kObjectType kind_;
};
