// The folder that is built. It remembers for each file what it was made from, so that a second run makes
// only what changed, and removes at the end what no run makes any more. Safe to use from several threads.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <mutex>
#include <string>
#include <string_view>

class Output {
public:
    // version: a hash of whatever makes the files, so that a changed builder makes them anew.
    // Several outputs may share a root when their record files differ.
    Output(std::filesystem::path root, std::filesystem::path record, std::uint64_t version);

    // Whether the file is missing or was made from something else. Ask for every file in every run:
    // what is neither asked for nor written is removed by finish().
    bool stale(const std::string& name, std::uint64_t inputHash);
    // Writes the whole file or throws; the folder is made when missing.
    void write(const std::string& name, std::string_view bytes, std::uint64_t inputHash);
    // Where the file stands, for what must be written by a library. Its folder exists afterwards;
    // call written() when the file is complete.
    std::string path(const std::string& name);
    void written(const std::string& name, std::uint64_t inputHash);

    bool makes(const std::string& name);   // in this run
    std::string list(std::string_view ending);   // of what it makes in this run, a name a line
    // Removes what no longer has a source, unless the other output of the same folder makes it now.
    void finish(Output* other = nullptr);
    int writtenCount() const { return writtenCount_; }

    static std::uint64_t hash(std::string_view bytes, std::uint64_t seed = 0);

private:
    struct Entry {
        std::uint64_t hash = 0;
        bool used = false;
    };
    std::filesystem::path root_, record_;
    std::uint64_t version_;
    std::mutex mutex_;
    std::map<std::string, Entry> entries_;
    int writtenCount_ = 0;
    bool changed_ = false;
};
