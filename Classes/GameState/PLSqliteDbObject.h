// A record of the game's own database that is filed under a key: see PLGameDBManager::fetchAllDataInMapR.
#pragma once

#include "WTSqliteDbObject.h"

#include <string>

class PLSqliteDbObject : public WTSqliteDbObject {
public:
    virtual std::string getUniqueKey() const = 0;
};
