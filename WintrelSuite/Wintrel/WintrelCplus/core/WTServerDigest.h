// The digest by which game and server prove that a text is theirs: SHA-256 over the shared value of the
// build's settings followed by the text.
#pragma once

#include <string>

class WTServerDigest {
public:
    // Empty when no shared value is set or the Java side cannot compute it: then nothing may be signed.
    static std::string getDigest(const std::string& text);
    // False for an empty digest; takes the same time wherever the two differ.
    static bool isValid(const std::string& digest, const std::string& text);
};
