// What the makers have finished and nobody collected yet.
#pragma once

#include "PLMakerBook.h"

// Shares records, numbering and change reports with the operation queues through PLMakerBook; only
// the kind under which changes are reported differs.
class PLMakerOutputManager : public PLMakerBook {
public:
    PLMakerOutputManager() : PLMakerBook(kObjectMakerOutput) {}
    WTArray* getMakerOutputs(const std::string& makerCid) const { return recordsOf(makerCid); }
    WTMap* getOutputMap() const { return records_; }
    void addOutput(PLMakerOperationModel* output, bool recordChange) { append(output, recordChange); }
    void deleteOutput(const std::string& makerCid) { removeFirst(makerCid); }             // the oldest
    // Needs the very object from the list, which may stand anywhere in it.
    void deleteOutput(const PLMakerOperationModel* output) { remove(output); }
    void deleteMakerOutputs(const std::string& makerCid) { forget(makerCid); }
};
