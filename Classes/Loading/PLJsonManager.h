// The updates feed.
#pragma once

#include "WTObject.h"

class PLJsonManager : public WTObject {
public:
    static PLJsonManager* sharedPLJsonManager();
    void performLanguageChangeTasks();
    bool isDataPopulated() const;
    void loadDataFromJson();
    float getJsonVersion() const;
};
