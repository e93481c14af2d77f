// The game's folders, and whole files read and written. What the platform keeps to itself (copying, moving,
// deleting, unpacking an asset) goes through Java. All of it may be called from any thread.
#pragma once

#include <string>

class WTFileUtil {
public:
    // Ends in "/"; set once by Java before anything else runs.
    static void setExternalWriteablePath(const std::string& path);
    static std::string getDocumentDirectoryPath();
    static std::string getCacheDirectoryPath();
    static std::string getTempDirectoryPath();

    // "" when missing.
    static std::string getStringFromFile(const std::string& path);
    // Puts the whole text there or leaves what was; only the app may read the file. False when it did not work.
    static bool writeStringToFile(const std::string& text, const std::string& path);

    static bool doFileExist(const std::string& path);
    static bool createDirectoryStructure(const std::string& path);
    static bool copyFile(const std::string& from, const std::string& to);
    static bool moveFile(const std::string& from, const std::string& to);
    static bool deleteFileAtPath(const std::string& path);
    // Where the asset can be read as a file; "" when there is none of that name.
    static std::string getBundledPathWithFile(const std::string& name);

    static std::string getEncryptedString(const std::string& text);
    static std::string getDecryptedString(const std::string& text);
};
