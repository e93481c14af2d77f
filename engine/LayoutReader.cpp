/*
 * Turns a parsed layout file into live nodes. read() loads the file and gives it to a builder,
 * which makes each node before its children, then binds members and handlers through the root, and
 * last hands the nodes to a timeline player. A nested file goes the same way with a builder of its
 * own, and the problems of all builders gather in the reader's one list. compare() reads a file
 * like this, then holds its names against the contract of the root.
 */
#include "engine/LayoutReader.h"

#include "engine/ColorLayer.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/LayoutFile.h"
#include "engine/Menu.h"
#include "engine/NineSlice.h"
#include "engine/Particles.h"
#include "engine/SpriteFrame.h"
#include "engine/SpriteFrameCache.h"
#include "engine/Timeline.h"

#include <set>
#include <utility>

LayoutClasses* LayoutClasses::shared() {
    static LayoutClasses instance;
    return &instance;
}

void LayoutClasses::add(std::string_view name, Builder builder) { builders_.emplace(name, std::move(builder)); }

Node* LayoutClasses::build(std::string_view name) const {
    const auto found = builders_.find(name);
    return found == builders_.end() ? nullptr : found->second();
}

bool LayoutClasses::contains(std::string_view name) const { return builders_.contains(name); }

// Builds the nodes of one file. Each nested file has a builder of its own.
class LayoutBuilder {
public:
    // Problems of the file itself are stored with it, so each build lists them anew, even from the
    // cache; a file nested twice lists them twice.
    LayoutBuilder(LayoutReader& reader, std::shared_ptr<const LayoutFile> file, const LayoutBuilder* outer)
        : reader_(reader), file_(std::move(file)), outer_(outer) {
        for (const std::string& text : file_->problems) reader_.problems_.push_back(file_->name + ": " + text);
    }

    // Null only for a root of an unknown class, which is checked ahead because buildNode() would
    // put a plain node in its place.
    Node* build(Size outerSize) {
        if (file_->root.kind == LayoutNode::Kind::Class && !reader_.classes_->contains(file_->root.className)) {
            problem("the class " + file_->root.className + " is unknown");
            return nullptr;
        }
        // buildNode() writes to these slots by id, so each id must be below nodeCount.
        nodes_.resize(file_->nodeCount);
        root_ = buildNode(file_->root, outerSize);
        bind();
        const auto player = makeRef<TimelinePlayer>(root_);
        root_->setUserObject(player);
        if (file_->sequences.empty()) return root_;
        player->load(file_, nodes_, outerSize);
        // Only the first automatic sequence starts: if B and C of A, B, C are automatic, B runs
        // and C does not.
        for (const LayoutSequence& sequence : file_->sequences) {
            if (!sequence.automatic) continue;
            player->run(sequence.name);
            break;
        }
        return root_;
    }

private:
    // The log gets a problem once per loaded file, the list each time, so a second read of a
    // cached file is quiet in the log but still fills the list.
    void problem(const std::string& text) {
        file_->report(text);
        reader_.problems_.push_back(file_->name + ": " + text);
    }

    Node* buildNode(const LayoutNode& source, Size parent) {
        Node* node = create(source, parent);
        // Gives the id a node and the children a parent, whatever went wrong; create() has noted
        // the cause.
        if (!node) node = Node::create();
        if (source.id >= 0) nodes_[static_cast<std::size_t>(source.id)] = node;
        if (*source.member || !source.on.empty()) bound_.push_back({&source, node});
        apply(source, node, parent);
        // The node must have its size by now, since the children's parts count by it: in a parent
        // 200 wide, "100%-20" is part 1 and value -20, which gives 180.
        for (const LayoutNode& child : source.children) node->addChild(buildNode(child, node->getContentSize()));
        return node;
    }

    Node* create(const LayoutNode& source, Size parent) {
        using Kind = LayoutNode::Kind;
        switch (source.kind) {
        case Kind::Class: {
            Node* node = reader_.classes_->build(source.className);
            if (!node) problem("the class " + source.className + " is unknown, or failed to start");
            return node;
        }
        case Kind::Plain: return Node::create();
        case Kind::Layer: return Layer::create();
        case Kind::Color: return ColorLayer::create(Color4{});
        case Kind::Sprite: return Sprite::create();
        case Kind::Nine: return createObject<NineSlice>();
        case Kind::Label: return createObject<Label>();
        case Kind::Menu: return Menu::create();
        case Kind::Item: return MenuItem::create(Size{}, {});
        case Kind::Particles: {
            Node* node = Particles::create(file_->locate(source.file));
            if (!node) problem("no particles " + source.file.name);
            return node;
        }
        case Kind::File: return nested(source, parent);
        }
        return nullptr;
    }

    // The root of the nested file becomes the node itself, so buildNode() then applies the outer
    // entry on top of it: a "pos" given in both ends as the outer one, and what the outer entry
    // leaves out stays.
    Node* nested(const LayoutNode& source, Size parent) {
        const auto file = LayoutFile::load(file_->locate(source.file), file_->resourceRoot);
        bool inItself = false;
        // Walks outward through the files being built. If a holds b and b holds a, the chain is
        // then b, a, and the second a is caught before it recurses without end. The same file
        // twice side by side is allowed.
        for (const LayoutBuilder* builder = this; builder && file; builder = builder->outer_) inItself |= builder->file_ == file;
        Node* node = file && !inItself ? LayoutBuilder(reader_, file, this).build(parent) : nullptr;
        if (!node) problem("the nested file " + source.file.name + (inItself ? " holds itself" : " cannot be read"));
        return node;
    }

    // Properties. Pictures and texts come first, for they bring a size, by which the place of children counts.

    void apply(const LayoutNode& source, Node* node, Size parent) {
        auto* label = dynamic_cast<Label*>(node);
        auto* item = dynamic_cast<MenuItem*>(node);
        const Size size = source.size ? sizeOf(*source.size, parent) : Size{};
        if (source.image || !source.frame.empty() || source.flipX) applyPicture(source, dynamic_cast<Sprite*>(node));
        if (item) applyItem(source, item, size);
        else if (source.normal || source.selected || source.disabled)
            problem(source.describe() + " is no item and takes no pictures of one");
        if (label) applyText(source, label);
        else if (!source.text.empty() && !item) problem(source.describe() + " shows no text");
        // Comes after picture and text, so that a given size has the last word over theirs. For a
        // label it also replaces "dims".
        if (source.size) {
            if (label) label->setDimensions(size);
            else node->setContentSize(size);
        }
        if (source.ignoreAnchor) node->setIgnoreAnchor(*source.ignoreAnchor);
        if (source.anchor) node->setAnchorPoint(*source.anchor);
        if (source.position) node->setPosition(source.position->in(parent));
        if (source.scale) {
            if (source.scale->x == source.scale->y) node->setScale(source.scale->x);
            else {
                node->setScaleX(source.scale->x);
                node->setScaleY(source.scale->y);
            }
        }
        if (source.rotation) node->setRotation(*source.rotation);
        if (source.rotationY) node->setRotationY(*source.rotationY);
        if (source.z) node->setZOrder(*source.z);
        if (source.tag) node->setTag(*source.tag);
        if (source.color) node->setColor(*source.color);
        if (source.opacity) node->setOpacity(*source.opacity);
        if (source.visible) node->setVisible(*source.visible);
        if (source.enabled) applyEnabled(source, node);
        if (source.touch || source.keys) applyInput(source, dynamic_cast<Layer*>(node));
    }

    // In a parent of 480 by 320, "50%" and "100%-20" give 0 + 0.5 * 480 = 240 and -20 + 1 * 320 =
    // 300.
    static Size sizeOf(const LayoutPair& pair, Size parent) {
        const Point corner = pair.in(parent);
        return {corner.x, corner.y};
    }

    // When both are given, the frame is set after the image and takes its place. A "flipX" alone
    // also needs a sprite.
    void applyPicture(const LayoutNode& source, Sprite* sprite) {
        if (!sprite) return problem(source.describe() + " shows no picture");
        if (source.image && !sprite->setPicture(file_->locate(source.image))) problem("no picture " + source.image.name);
        if (!source.frame.empty()) {
            SpriteFrame* frame = SpriteFrameCache::get(source.frame);
            if (frame) sprite->setSpriteFrame(frame);
            else problem("no frame " + source.frame);
        }
        if (source.flipX) sprite->setFlipX(*source.flipX);
    }

    void applyText(const LayoutNode& source, Label* label) {
        if (!source.font.empty()) label->setFontName(source.font);
        if (source.fontSize) label->setFontSize(*source.fontSize);
        if (source.dimensions) label->setDimensions(*source.dimensions);
        if (source.alignment)
            label->setAlignment(static_cast<Align>(source.alignment->first), static_cast<Align>(source.alignment->second));
        if (source.stroke) label->enableStroke(source.stroke->color, source.stroke->width);
        if (!source.text.empty()) label->setString(source.text);
    }

    // An item has pictures, a text label, or neither, which leaves just its size. The selected and
    // disabled pictures count only beside a normal one, and a normal picture wins over a text.
    void applyItem(const LayoutNode& source, MenuItem* item, Size size) {
        if (source.normal) {
            item->setNormalImage(itemPicture(source.normal, size));
            if (source.selected) item->setSelectedImage(itemPicture(source.selected, size));
            if (source.disabled) item->setDisabledImage(itemPicture(source.disabled, size));
            if (!source.text.empty()) problem("an item has a picture and a text; let the text be a child");
        } else if (!source.text.empty()) {
            auto* label = createObject<Label>();
            applyText(source, label);
            if (source.color) label->setColor(*source.color);
            item->setNormalImage(label);
        }
    }

    // Both sides must be above zero for a nine-slice; 120 by 0 gives a plain sprite. A missing
    // picture is noted, but the sprite is returned all the same.
    Node* itemPicture(const LayoutPath& path, Size size) {
        Sprite* sprite = size.width > 0 && size.height > 0 ? createObject<NineSlice>() : Sprite::create();
        if (!sprite->setPicture(file_->locate(path))) problem("no picture " + path.name);
        if (size.width > 0 && size.height > 0) sprite->setContentSize(size);
        return sprite;
    }

    void applyEnabled(const LayoutNode& source, Node* node) {
        if (auto* item = dynamic_cast<MenuItem*>(node)) item->setEnabled(*source.enabled);
        else if (auto* menu = dynamic_cast<Menu*>(node)) menu->setEnabled(*source.enabled);
        else problem(source.describe() + " cannot be enabled");
    }

    void applyInput(const LayoutNode& source, Layer* layer) {
        if (!layer) return problem(source.describe() + " is no layer and takes no touches and keys");
        if (source.touch) layer->setTouchEnabled(*source.touch);
        if (source.keys) layer->setKeypadEnabled(*source.keys);
    }

    // Members and handlers are asked for once the whole tree stands.
    void bind() {
        auto* assigner = dynamic_cast<MemberAssigner*>(root_);
        auto* resolver = dynamic_cast<SelectorResolver*>(root_);
        for (const auto& [source, node] : bound_) {
            // A "member" on the root is passed over, for the root is the one that takes members.
            // As a nested node it is bound by the outer file's entry, to the outer root.
            if (*source->member && node != root_) {
                if (assigner && assigner->assignMember(root_, source->member, node)) node->setMemberName(source->member);
                else problem(std::string("nobody takes the member ") + source->member);
            }
            if (source->on.empty()) continue;
            auto* item = dynamic_cast<MenuItem*>(node);
            const MenuHandler handler = resolver ? resolver->resolveMenu(root_, source->on.c_str()) : MenuHandler{};
            if (item && handler) item->setHandler(handler);
            else problem("no handler " + source->on + (item ? "" : ", for this is no item"));
        }
        // Calls are only tried out here, so that a wrong name shows at reading time; the handler
        // found is not kept.
        for (const LayoutSequence& sequence : file_->sequences)
            for (const auto& [time, name] : sequence.calls)
                if (!resolver || !resolver->resolveMenu(root_, name.c_str())) problem("no handler " + name);
    }

    struct Bound {
        const LayoutNode* source;
        Node* node;
    };
    LayoutReader& reader_;
    std::shared_ptr<const LayoutFile> file_;
    // The builder of the file around this one, null at the top. It waits in nested() meanwhile, so
    // the pointer stays valid.
    const LayoutBuilder* outer_;
    Node* root_ = nullptr;
    // By id, for the player. Of a nested file only the root can be in here, so outer sequences do
    // not reach the nodes inside.
    std::vector<Node*> nodes_;
    std::vector<Bound> bound_;
};

Node* LayoutReader::read(std::string_view name, std::string_view resourceRoot) {
    problems_.clear();
    const auto file = LayoutFile::load(name, resourceRoot);
    if (!file) {
        problems_.push_back(std::string(name) + ": unreadable");
        return nullptr;
    }
    return LayoutBuilder(*this, file, nullptr).build(Director::shared()->getWindowSize());
}

// Names that the file has and the class does not take are already among the problems of read();
// this adds the other direction. If the contract holds title and close and the file names only
// title, close is added.
std::vector<std::string> LayoutReader::compare(std::string_view name, std::string_view resourceRoot) {
    Node* root = read(name, resourceRoot);
    std::vector<std::string> differences = problems_;
    const auto file = LayoutFile::load(name, resourceRoot);
    if (!root || !file) return differences;
    std::set<std::string> members, handlers;
    // Stays within this file's own nodes, for a nested file binds to its own root. The lambda is
    // handed to itself because it cannot call itself by name.
    const auto collect = [&](const auto& self, const LayoutNode& node) -> void {
        members.insert(node.member);
        handlers.insert(node.on);
        for (const LayoutNode& child : node.children) self(self, child);
    };
    collect(collect, file->root);
    const LayoutContract contract = LayoutContract::of(root);
    for (const std::string& member : contract.members)
        if (!members.contains(member)) differences.push_back(file->name + ": the class expects a member " + member);
    for (const std::string& handler : contract.handlers)
        if (!handlers.contains(handler)) differences.push_back(file->name + ": the class expects a button for " + handler);
    return differences;
}
