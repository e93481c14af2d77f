// Unpacks downloaded archives. All of an archive arrives in the folder or nothing: it is unpacked beside
// the folder's files and moved into place once every entry has proved whole.
#pragma once

#include <string>

class WTZipUtil {
public:
    // The folder ends in "/". False for a missing, damaged or oversized archive and for one with an entry
    // that is a link or leads out of the folder.
    static bool unzipFileAtPath(const std::string& zipPath, const std::string& folder, bool unused = false);
    // The same, but the archive takes the folder's place: nothing of the old one stays.
    static bool unzipInPlaceOf(const std::string& zipPath, const std::string& folder);
};
