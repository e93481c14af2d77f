// A tool that a running removal has claimed and takes from the storage only when it ends. Whoever asks meanwhile counts
// it no more; a removal that is broken off gives it back by itself.
#pragma once

#include <string>
#include <utility>

class PLToolClaim {
public:
    PLToolClaim() = default;                          // claims nothing
    explicit PLToolClaim(const std::string& key);
    ~PLToolClaim() { end(); }
    PLToolClaim(PLToolClaim&& other) noexcept : key_(std::exchange(other.key_, {})) {}
    PLToolClaim& operator=(PLToolClaim&& other) noexcept;
    explicit operator bool() const { return !key_.empty(); }
    // Takes the tool from the storage.
    void use();

    // Tools of this kind that running removals have claimed; only axes and dynamite are counted.
    static int getClaimed(const std::string& key);
    // Those that are still free; PLCentralStorageWrapper::UNKNOWN for a key that is no good.
    static int getFree(const std::string& key);
    // Whether so many may leave the farm. When running removals need some of them it is false, and the player is told.
    static bool checkFree(const std::string& key, int count);

private:
    void end();
    std::string key_;
};
