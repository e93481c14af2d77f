// What the makers are to make, in the order of their queues. Each of them is announced by a reminder.
#pragma once

#include "PLMakerBook.h"

#include <cstdint>

class PLMakerOperationManager : public PLMakerBook {
public:
    PLMakerOperationManager() : PLMakerBook(kObjectMakerOperation) {}
    WTArray* getMakerOperations(const std::string& makerCid) const { return recordsOf(makerCid); }
    WTMap* getOperationsMap() const { return records_; }
    // With the reminder the maker must have been started: the time follows from it.
    void addSlotOperation(PLMakerOperationModel* operation, bool withReminder);
    void deleteOperation(const std::string& makerCid) { removeFirst(makerCid); }          // the one at work
    void deleteMakerOperations(const std::string& makerCid) { forget(makerCid); }
    // The seconds until everything that now stands in the queue is made.
    std::int64_t getRemainingTime(const std::string& makerCid) const;
    // What calls the player when it is made. Null: no such work is queued, or nothing is known of it.
    static std::string getReminderId(const PLMakerOperationModel* operation);
    static std::string getReminderText(const PLMakerOperationModel* operation);
    const PLMakerOperationModel* findOperation(const std::string& reminderId) const;
};
