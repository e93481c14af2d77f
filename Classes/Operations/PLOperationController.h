// The base of those who tell the action window what the selected object offers and what runs on it. The window makes
// one, asks it once and lets it go:
//   "Inputs"  what can be dragged: item key to picture; absent when there is nothing
//   "Timer"   what runs: "Id" (catalogue key), "Start_Time", "Total_Time", "Status_Text", "SpeedUp_Cost" (of the whole
//             time) and "SpeedUp_Currency_Type"; absent when nothing does
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>
#include <vector>

class PLUIObject;
class VGProduct;
class WTMap;

class PLOperationController : public WTObject {
public:
    PLOperationController();
    ~PLOperationController() override;

protected:
    struct Process {
        std::string id;
        std::int64_t start = 0, total = 0;
        std::string status;                           // what the speed-up button says
        int cost = 0, currency = 0;
    };
    void addInput(const std::string& key, const std::string& picture);
    void addThumbnail(const std::string& key);
    // What this version of the app knows and the player's level shows; of the rest the next two, which appear locked.
    void addOffered(const std::vector<const VGProduct*>& products);
    void setTimer(const Process& process);
    Ref<WTMap> result_;
    Ref<PLUIObject> selected_;
};
