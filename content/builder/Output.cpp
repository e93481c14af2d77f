/*
 * Builds a folder step by step and keeps a record of names and hashes for it. The constructor
 * loads the record, stale() and written() mark names as used, and finish() drops the unused ones
 * and saves the rest. The record on disk thus changes only when a run reaches finish(). After
 * construction the entries are touched under the mutex.
 */
#include "Output.h"

#include <fstream>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace fs = std::filesystem;

namespace {

void writeFile(const fs::path& file, std::string_view bytes)
{
    // Through another name, so that a game that runs meanwhile never reads half a file.
    std::ostringstream name;
    // The thread id keeps two threads that write the same file from sharing one temporary file.
    name << file.string() << ".part" << std::this_thread::get_id();
    const fs::path part = name.str();
    std::ofstream out(part, std::ios::binary);
    out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    out.close();
    // close() flushes what is still buffered, so a full disk may show only here, while the old
    // file still stands.
    if (!out)
        throw std::runtime_error("cannot write " + file.string());
    fs::rename(part, file);
}

} // namespace

std::uint64_t Output::hash(std::string_view bytes, std::uint64_t seed)
{
    // With seed 0 this is plain 64-bit FNV-1a. The factor is odd, so different seeds start from
    // different values.
    std::uint64_t value = 0xcbf29ce484222325u ^ (seed * 0x9e3779b97f4a7c15u);
    for (const unsigned char byte : bytes)
        value = (value ^ byte) * 0x100000001b3u;
    return value;
}

Output::Output(fs::path root, fs::path record, std::uint64_t version)
    : root_(std::move(root)), record_(std::move(record)), version_(version)
{
    fs::create_directories(root_);
    std::ifstream in(record_);
    std::uint64_t value = 0;
    // The name is the rest of the line and may hold spaces. Without a record the map stays empty
    // and stale() reports everything.
    for (std::string name; in >> std::hex >> value && std::getline(in >> std::ws, name);)
        entries_[name].hash = value;
}

bool Output::stale(const std::string& name, std::uint64_t inputHash)
{
    const std::lock_guard lock(mutex_);
    const auto entry = entries_.find(name);
    if (entry == entries_.end())
        return true;
    entry->second.used = true;
    return entry->second.hash != (inputHash ^ version_) || !fs::exists(root_ / name);
}

void Output::write(const std::string& name, std::string_view bytes, std::uint64_t inputHash)
{
    writeFile(path(name), bytes);
    written(name, inputHash);
}

std::string Output::path(const std::string& name)
{
    const fs::path file = root_ / name;
    fs::create_directories(file.parent_path());
    return file.string();
}

void Output::written(const std::string& name, std::uint64_t inputHash)
{
    const std::lock_guard lock(mutex_);
    entries_[name] = {inputHash ^ version_, true};
    changed_ = true;
    ++writtenCount_;
}

bool Output::makes(const std::string& name)
{
    const std::lock_guard lock(mutex_);
    const auto entry = entries_.find(name);
    return entry != entries_.end() && entry->second.used;
}

std::string Output::list(std::string_view ending)
{
    const std::lock_guard lock(mutex_);
    std::string names;
    for (const auto& [name, entry] : entries_)
        if (entry.used && name.ends_with(ending))
            names += name + '\n';
    return names;
}

void Output::finish(Output* other)
{
    const std::lock_guard lock(mutex_);
    // An unused entry leaves the record in either case, but its file stays if the other output
    // makes it. makes() locks the other's mutex while this one is held, so other must be a
    // different object.
    changed_ |= std::erase_if(entries_, [this, other](const auto& entry) {
        if (!entry.second.used && !(other && other->makes(entry.first)))
            fs::remove(root_ / entry.first);
        return !entry.second.used;
    }) > 0;
    if (!changed_)
        return;
    std::ostringstream text;
    for (const auto& [name, entry] : entries_)
        text << std::hex << entry.hash << ' ' << name << '\n';
    writeFile(record_, text.str());
    changed_ = false;
}
