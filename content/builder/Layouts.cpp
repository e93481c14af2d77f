/*
 * Fills in the kit pieces that layouts name. Kit::fill parses a layout and passes its root to
 * Pieces::filled, which calls itself for the piece a node names and for the node's children, and
 * returns a new tree. The kit itself is only read, so one Kit can fill many layouts.
 */
#include "Layouts.h"

#include "Files.h"
#include "Parsed.h"

#include <algorithm>
#include <vector>

struct Kit::Pieces {
    Parsed json{nullptr, cJSON_Delete};

    // `open`: the pieces being filled in, for one must not hold itself.
    Parsed filled(const cJSON* node, std::vector<std::string>& open) const
    {
        Parsed result(cJSON_CreateObject(), cJSON_Delete);
        const cJSON* kit = cJSON_GetObjectItemCaseSensitive(node, "kit");
        if (kit) {
            const std::string name = cJSON_IsString(kit) ? kit->valuestring : "";
            const cJSON* piece = cJSON_GetObjectItemCaseSensitive(json.get(), name.c_str());
            if (!cJSON_IsObject(piece))
                throw ContentError("the kit has no \"" + name + "\"");
            if (std::find(open.begin(), open.end(), name) != open.end())
                throw ContentError("\"" + name + "\" of the kit holds itself");
            // The name is open only while its piece is filled, children included. Afterwards the
            // node's own children may use the same piece again.
            open.push_back(name);
            result = filled(piece, open);
            open.pop_back();
        }
        const cJSON* item = nullptr;
        cJSON_ArrayForEach(item, node) {
            const std::string key = item->string;
            if (key == "kit")
                continue;
            if (key != "children") {
                // Adding does not replace a member, so the piece's one goes first: {"w":1,"h":2}
                // under a node with "w":5 gives "h":2,"w":5.
                cJSON_DeleteItemFromObjectCaseSensitive(result.get(), item->string);
                cJSON_AddItemToObject(result.get(), item->string, cJSON_Duplicate(item, true));
                continue;
            }
            cJSON* children = cJSON_GetObjectItemCaseSensitive(result.get(), "children");
            if (!children)
                children = cJSON_AddArrayToObject(result.get(), "children");
            const cJSON* child = nullptr;
            // Only objects in "children" are searched for pieces; release hands each filled one to
            // the array.
            cJSON_ArrayForEach(child, item)
                cJSON_AddItemToArray(children, cJSON_IsObject(child) ? filled(child, open).release() : cJSON_Duplicate(child, true));
        }
        return result;
    }
};

Kit::Kit(const std::filesystem::path& file) : pieces_(std::make_unique<Pieces>())
{
    if (std::filesystem::exists(file))
        pieces_->json = parse(readJson(file));
}

// Stands here because unique_ptr needs the complete Pieces to delete it.
Kit::~Kit() = default;

std::string Kit::fill(const std::string& name, const std::string& text) const
{
    const Parsed layout = parse(text);
    if (!cJSON_IsObject(layout.get()))
        throw ContentError(name + " is no JSON object");
    // Such a layout goes back byte for byte, but only after it has parsed as an object.
    if (text.find("\"kit\"") == text.npos)
        return text;
    try {
        std::vector<std::string> open;
        const Parsed whole = pieces_->filled(layout.get(), open);
        const std::unique_ptr<char, void (*)(void*)> printed(cJSON_PrintUnformatted(whole.get()), cJSON_free);
        return printed.get();
    } catch (const ContentError& problem) {
        throw ContentError(name + ": " + problem.what());
    }
}
