// Records of all makers in the order of their numbers: what queues and what is finished are kept alike.
#pragma once

#include "WTObject.h"

class PLMakerOperationModel;
class WTArray;
class WTMap;

class PLMakerBook : public WTObject {
public:
    PLMakerBook();
    ~PLMakerBook() override;
    // The saved section; false at the first record that cannot be read.
    bool loadArrayFromServer(const WTArray* records);

protected:
    WTArray* recordsOf(const std::string& makerCid) const;            // null when there never was one
    Ref<WTMap> records_;
};
