// Reads the game's store databases into the catalogue.
#pragma once

class PLVGStores {
public:
    // From the copy of the database; 1 or the code of what went wrong (WTSqliteStatus). A store nobody knows is a success.
    static int populate(int storeId);
};
