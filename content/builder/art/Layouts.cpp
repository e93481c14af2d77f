/*
 * Writes the layouts of crops, trees, makers, obstacles, decorations, pets, their house and
 * walkers as JSON text. Each public function gathers child nodes and named sequences of key
 * frames, and file() joins them under a class name. A track finds its node by "id.property", so an
 * id given to sprite() must be spelled the same in the tracks. Children listed later are drawn
 * over earlier ones. Nothing is stored between calls; the text is returned to the caller.
 */
#include "Layouts.h"
#include "Buildings.h"
#include "Plants.h"
#include <cmath>
#include <sstream>

namespace art {

namespace {

// Rounds to hundredths and drops trailing zeros, so 0.450 becomes 0.45. A tiny negative value
// comes out as -0, which is still a valid JSON number.
std::string number(double value) {
    std::ostringstream out;
    out << std::round(value * 100) / 100;
    return out.str();
}

// One node of a layout file, as "type":..., and so on; children stand in the order of drawing.
std::string sprite(const std::string& id, const std::string& image, Point pos, const std::string& more = "", Point anchor = {0.5, 0}) {
    // `more` is ready JSON without a leading comma, such as "\"opacity\":0". Names go in as they
    // are, with no escaping, so they must not contain quotes or backslashes. An empty id leaves
    // the field out, and then no track can address the sprite.
    return "\n  {\"type\":\"sprite\"," + (id.empty() ? "" : "\"id\":\"" + id + "\",") + "\"image\":\"" + image + "\",\"anchor\":[" + number(anchor.x) + "," +
           number(anchor.y) + "],\"pos\":[" + number(pos.x) + "," + number(pos.y) + "]" + (more.empty() ? "" : "," + more) + "}";
}

// `property` is the node's id, a dot and what changes; `keys` is a finished JSON array of [time,
// value] pairs, with times in seconds from the start of the sequence.
struct Track { std::string property, keys; };

// `next` names the sequence to follow. The looping ones give their own name here; an empty one
// leaves the field out.
std::string sequence(const std::string& name, double length, const std::string& next, const std::vector<Track>& tracks) {
    std::string out = "\n  \"" + name + "\":{\"len\":" + number(length) + (next.empty() ? "" : ",\"next\":\"" + next + "\"") + ",\"keys\":{";
    // The first track is known by its address, so the loop has to go by reference: with a copy the
    // test would fail and a comma would stand before the first key.
    for (const Track& track : tracks) out += (&track == &tracks.front() ? "" : ",") + ("\n    \"" + track.property + "\":" + track.keys);
    return out + "}}";
}

std::string file(const std::string& className, const std::vector<std::string>& children, const std::vector<std::string>& sequences) {
    const auto joined = [](const std::vector<std::string>& parts) {
        std::string out;
        for (const auto& part : parts) out += (out.empty() ? "" : ",") + part;
        return out;
    };
    return "{\"class\":\"" + className + "\",\"children\":[" + joined(children) + "],\n\"sequences\":{" + joined(sequences) + "}}\n";
}

// Key frames of a gentle swing: one full wave in `length` seconds.
std::string swing(double length, double reach, double shift = 0) {
    // Nine keys an eighth of a wave apart; `shift` is a share of the wave. With length 3.2, reach
    // 1.3 and no shift, the peak of 1.3 comes at 0.8 and -1.3 at 2.4. The first and last values
    // agree, so the swing repeats without a jerk.
    std::string out = "[";
    for (int k = 0; k <= 8; ++k) out += (k ? ",[" : "[") + number(length * k / 8) + "," + number(reach * std::sin((k / 8.0 + shift) * 2 * M_PI)) + "]";
    return out + "]";
}

// The answer to a tap: squashed, stretched, at rest again.
const char* const WOBBLE = "[[0,[1,1]],[0.09,[1.07,0.93]],[0.2,[0.95,1.06]],[0.32,[1.03,0.97]],[0.45,[1,1]]]";

// A puff of smoke that lives from `from` for `life` seconds within a sequence of `length`.
void puff(std::vector<Track>& tracks, const std::string& id, Point at, double from, double life, double length) {
    // No key may lie beyond the end of the sequence. The puff is brightest after a fifth of its
    // life and is at opacity 0 before and after it, so its jump back to the flue on a repeat is
    // not seen.
    const double end = std::min(length, from + life);
    const auto t = [](double value) { return number(value); };
    tracks.push_back({id + ".opacity", "[[0,0],[" + t(from) + ",0],[" + t(from + life * 0.2) + ",210],[" + t(end) + ",0],[" + t(length) + ",0]]"});
    tracks.push_back({id + ".pos", "[[0,[" + t(at.x) + "," + t(at.y) + "]],[" + t(from) + ",[" + t(at.x) + "," + t(at.y) + "]],[" + t(end) + ",[" + t(at.x + 20) + "," + t(at.y + 62) + "]]]"});
    tracks.push_back({id + ".scale", "[[0,0.35],[" + t(from) + ",0.35],[" + t(end) + ",1.15]]"});
}

}

std::string cropLayout() {
    std::vector<std::string> children{sprite("", "base.png", {0, 0}, "", {0.51, -0.05})};
    std::vector<Track> sway, harvest;
    // From the highest row number down, so that row 0 is drawn last and covers the others where
    // they overlap.
    for (int row = 3; row >= 0; --row) {
        const Point foot = cropRowFoot(row);
        const std::string id = "row" + std::to_string(row), x = number(foot.x), y = number(foot.y), start = number(0.05 * row);
        children.push_back(sprite(id, "row.png", foot));
        // Each row starts 0.14 of a wave after its neighbour, so the sway runs through the field
        // instead of moving it as one block.
        sway.push_back({id + ".rot", swing(3.2, 1.3, row * 0.14)});
        // Harvest goes row by row, 0.05 seconds apart: a row squats for 0.12, then stretches,
        // rises by 38 and fades until 0.35 after its start. Row 3 starts at 0.15 and is gone at
        // 0.5, just inside the sequence's 0.52; a longer delay or more rows need a longer
        // sequence.
        harvest.push_back({id + ".scale", "[[0,[1,1]],[" + start + ",[1,1]],[" + number(0.05 * row + 0.12) + ",[1.08,0.84]],[" + number(0.05 * row + 0.35) + ",[0.8,1.2]]]"});
        harvest.push_back({id + ".pos", "[[0,[" + x + "," + y + "]],[" + number(0.05 * row + 0.12) + ",[" + x + "," + y + "]],[" + number(0.05 * row + 0.35) + ",[" + x + "," + number(foot.y + 38) + "]]]"});
        harvest.push_back({id + ".opacity", "[[0,255],[" + number(0.05 * row + 0.16) + ",255],[" + number(0.05 * row + 0.35) + ",0]]"});
    }
    return file("PLCropUI", children, {sequence("3", 3.2, "3", sway), sequence("4", 0.52, "", harvest)});
}

// For each stage and for the grown tree there is a looping sequence under the picture's name and a
// "tap_" one. Both set picture and shadow themselves, so either can be played without the other
// having run first.
std::string treeLayout(int stages) {
    std::vector<std::string> names;
    for (int stage = 1; stage <= stages; ++stage) names.push_back("tree" + std::to_string(stage));
    names.push_back("grown");
    std::vector<std::string> sequences;
    for (const std::string& name : names) {
        const std::string image = "[[0,\"" + name + ".png\"]]";
        // Only young stages get a small shadow, and the last stage counts as full size: with 3
        // stages the scales are 0.4, 0.75 and 1.15, with 2 they are 0.4 and 1.15, with 1 just
        // 1.15.
        const double shade = name == "tree1" && stages > 1 ? 0.4 : name == "tree2" && stages > 2 ? 0.75 : 1.15;
        const Track shadow{"shadow.scale", "[[0," + number(shade) + "]]"};
        sequences.push_back(sequence(name, 3.6, name, {{"tree.image", image}, shadow, {"tree.rot", swing(3.6, 0.8)}}));
        sequences.push_back(sequence("tap_" + name, 0.6, "", {{"tree.image", image}, shadow, {"tree.scale", WOBBLE}, {"tree.rot", "[[0,0],[0.12,-3],[0.28,3],[0.42,-1.5],[0.6,0]]"}}));
    }
    // The axe strikes at 0.18, 0.48 and 0.78, and the tree's turns are timed to that: it jolts
    // just after the first two blows and falls after the third, fading from 1.2 on. Move the keys
    // of both together.
    sequences.push_back(sequence("remove", 1.5, "", {
        {"tree.image", "[[0,\"weithered_state.png\"]]"}, {"axe.visible", "[[0,true],[0.85,false]]"},
        {"axe.rot", "[[0,40],[0.18,-35],[0.3,40],[0.48,-35],[0.6,40],[0.78,-35]]"},
        {"tree.rot", "[[0,0],[0.18,0],[0.22,-2],[0.3,0],[0.48,0],[0.52,-2.5],[0.6,0],[0.78,0],[0.9,-6],[1.25,-84]]"},
        {"tree.opacity", "[[0,255],[1.2,255],[1.5,0]]"}, {"shadow.opacity", "[[0,255],[1,255],[1.3,0]]"}}));
    return file("PLTreeUI",
        {sprite("shadow", "object_shadow.png", {8, 10}, "", {0.5, 0.5}), sprite("tree", "grown.png", {0, 5}),
         sprite("axe", "fx_axe.png", {46, 36}, "\"visible\":false", {0.5, 0.3})}, sequences);
}

std::string makerLayout(int maker) {
    // Where smoke leaves each building: from the lower middle of its picture, y up.
    constexpr Point flues[] = {{-19, 250}, {30, 110}, {89, 236}, {0, 256}, {-26, 246}};
    // Makers are numbered from 1; a number outside 1 to 5 gets the last flue.
    const Point flue = flues[maker >= 1 && maker <= 5 ? maker - 1 : 4];
    const bool mill = maker == 2;
    std::vector<std::string> children{sprite("body", "body.png", {0, 0})};
    std::vector<Track> idle{{"body.scale", "[[0,[1,1]]]"}}, running{{"body.scale", "[[0,[1,1]],[0.25,[1.008,0.985]],[0.5,[1,1]],[0.75,[1.008,0.985]],[1,[1,1]],[1.25,[1.008,0.985]],[1.5,[1,1]],[1.75,[1.008,0.985]],[2,[1,1]],[2.25,[1.008,0.985]],[2.5,[1,1]],[2.75,[1.008,0.985]],[3,[1,1]]]"}};
    // Only maker 2 has sails. Their turn ends at 360, which looks like 0, so the loop shows no
    // seam: one turn takes 24 seconds at rest and 3 at work.
    if (mill) {
        children.push_back(sprite("sails", "sails.png", {-20, 144}, "", {0.5, 0.5}));
        idle.push_back({"sails.rot", "[[0,0],[24,360]]"});
        running.push_back({"sails.rot", "[[0,0],[3,360]]"});
    }
    // Three puffs start 0.75 apart and live 1.5 seconds, so they overlap, and the last ends
    // exactly at 3, the length of "Running". Idle has no smoke tracks; the sprites start with
    // opacity 0.
    for (int k = 0; k < 3; ++k) {
        const std::string id = "smoke" + std::to_string(k);
        children.push_back(sprite(id, "fx_smoke.png", flue, "\"opacity\":0,\"scale\":0.4", {0.5, 0.5}));
        puff(running, id, flue, k * 0.75, 1.5, 3);
    }
    // Idle must last as long as the sails' 24 second turn for the mill; the others keep a constant
    // scale there, so their 4 seconds are free to change.
    return file("PLMakerCCB", children, {sequence("Idle", mill ? 24 : 4, "Idle", idle), sequence("Running", 3, "Running", running), sequence("Tap", 0.45, "Idle", {{"body.scale", WOBBLE}})});
}

std::string obstacleLayout(bool rock) {
    std::vector<std::string> children{sprite("shadow", "object_shadow.png", {5, 14}, "\"scale\":0.66", {0.5, 0.5}), sprite("body", "body.png", {0, 4})};
    std::vector<std::string> sequences{
        sequence("normal", 3.4, "normal", {{"body.rot", rock ? "[[0,0]]" : swing(3.4, 1.6)}}),
        sequence("tap_normal", 0.45, "", {{"body.scale", WOBBLE}})};
    if (rock) {
        // All is timed to the blast at 0.7: the stick throbs until then and vanishes, the boom and
        // chips appear, and the rock is gone 0.04 seconds later, hidden by the flash.
        std::vector<Track> tracks{{"stick.visible", "[[0,true],[0.7,false]]"}, {"stick.scale", "[[0,0.4],[0.15,1],[0.3,0.9],[0.42,1.05],[0.54,0.9],[0.7,1.3]]"},
            {"body.opacity", "[[0,255],[0.7,255],[0.74,0]]"}, {"shadow.opacity", "[[0,255],[0.7,255],[0.9,0]]"}, {"boom.visible", "[[0,false],[0.7,true]]"},
            {"boom.scale", "[[0,0.2],[0.7,0.2],[0.85,1.2],[1.15,1.45]]"}, {"boom.opacity", "[[0,255],[0.85,255],[1.15,0]]"}};
        children.push_back(sprite("boom", "fx_boom.png", {0, 36}, "\"visible\":false", {0.5, 0.5}));
        for (int k = 0; k < 4; ++k) {  // chips fly in an arc
            const std::string id = "chip" + std::to_string(k);
            // The four chips end at x -78, -26, 26 and 78 and peak at 96 or 120 by turns. They
            // pass 60 percent of the way at the peak and spin toward the side they fly to.
            const double x = (k - 1.5) * 52, top = 96 + k % 2 * 24;
            children.push_back(sprite(id, "stone_" + std::to_string(k) + ".png", {0, 34}, "\"visible\":false,\"scale\":0.4", {0.5, 0.5}));
            tracks.push_back({id + ".visible", "[[0,false],[0.7,true]]"});
            tracks.push_back({id + ".pos", "[[0,[0,34]],[0.7,[0,34]],[0.95,[" + number(x * 0.6) + "," + number(top) + "]],[1.3,[" + number(x) + ",6]]]"});
            tracks.push_back({id + ".rot", "[[0,0],[0.7,0],[1.3," + number(x > 0 ? 320 : -320) + "]]"});
            tracks.push_back({id + ".opacity", "[[0,255],[1.1,255],[1.4,0]]"});
        }
        children.push_back(sprite("stick", "fx_dynamite.png", {14, 34}, "\"visible\":false", {0.5, 0.5}));
        sequences.push_back(sequence("remove", 1.4, "", tracks));
    } else {
        // Two blows here, at 0.18 and 0.48, where a tree takes three; the body tips over after the
        // second and fades before the sequence ends at 1.3.
        children.push_back(sprite("axe", "fx_axe.png", {40, 34}, "\"visible\":false", {0.5, 0.3}));
        sequences.push_back(sequence("remove", 1.3, "", {{"axe.visible", "[[0,true],[0.7,false]]"}, {"axe.rot", "[[0,40],[0.18,-35],[0.3,40],[0.48,-35],[0.6,40]]"},
            {"body.rot", "[[0,0],[0.18,0],[0.22,-5],[0.3,0],[0.48,0],[0.55,-8],[1,-86]]"}, {"body.opacity", "[[0,255],[0.95,255],[1.3,0]]"}, {"shadow.opacity", "[[0,255],[0.8,255],[1.1,0]]"}}));
    }
    return file("PLObstacleUI", children, sequences);
}

std::string decorationLayout(bool wheel) {
    std::vector<std::string> children{sprite("body", "1.png", {0, 0})};
    std::vector<Track> normal{{"body.scale", "[[0,[1,1]]]"}}, bubble{{"body.scale", WOBBLE}};
    // With a wheel, the tap gives it one quick turn in 1.6 seconds in place of the wobble, so both
    // sequence lengths below depend on `wheel` as well.
    if (wheel) {
        children.push_back(sprite("wheel", "wheel.png", {0, 162}, "", {0.5, 0.5}));
        normal.push_back({"wheel.rot", "[[0,0],[18,360]]"});
        bubble = {{"wheel.rot", "[[0,0],[1.6,360]]"}};
    }
    return file("PLDecorationUI", children, {sequence("normal", wheel ? 18 : 3, "normal", normal), sequence("bubble", wheel ? 1.6 : 0.45, "", bubble)});
}

std::string petLayout() {
    const auto steps = [](const std::string& kind, double length) {
        // Spreads the PET_STEPS pictures evenly over the length. There is no key at the end,
        // because the loop goes back to picture 0 there; one more would show it twice as long.
        std::string out = "[";
        for (int k = 0; k < PET_STEPS; ++k) out += (k ? ",[" : "[") + number(length * k / PET_STEPS) + ",\"" + kind + std::to_string(k) + ".png\"]";
        return out + "]";
    };
    const auto still = [](const std::string& picture) { return "[[0,\"" + picture + ".png\"]]"; };
    const std::string breath = "[[0,[1,1]],[1,[1.01,0.97]],[2,[1,1]]]";
    std::vector<std::string> sequences;
    // Running uses the walking pictures, only faster: a round takes 0.4 seconds instead of 0.7.
    for (const auto& [name, kind, length] : {std::tuple{"Walk Front", "walk", 0.7}, std::tuple{"Walk Back", "back", 0.7}, std::tuple{"Run Front", "walk", 0.4}, std::tuple{"Run Back", "back", 0.4}})
        sequences.push_back(sequence(name, length, name, {{"body.image", steps(kind, length)}}));
    for (const auto& [name, picture] : {std::pair{"Standing", "stand"}, std::pair{"Sitting", "sit"}, std::pair{"Sleeping", "sleep"}})
        sequences.push_back(sequence(name, 2, "", {{"body.image", still(picture)}, {"body.scale", breath}}));
    sequences.push_back(sequence("Sniffing", 1.6, "", {{"body.image", "[[0,\"sniff.png\"],[0.4,\"eat.png\"],[0.8,\"sniff.png\"],[1.2,\"eat.png\"]]"}}));
    // Steps 0 and 3 are written out here, so a change of PET_STEPS or of the order of the steps
    // has to be checked against this line.
    sequences.push_back(sequence("Kneading", 1.6, "", {{"body.image", "[[0,\"walk0.png\"],[0.2,\"walk3.png\"],[0.4,\"walk0.png\"],[0.6,\"walk3.png\"],[0.8,\"walk0.png\"],[1,\"walk3.png\"],[1.2,\"walk0.png\"],[1.4,\"walk3.png\"]]"}}));
    sequences.push_back(sequence("Eating", 1.2, "", {{"body.image", "[[0,\"eat.png\"],[0.3,\"sniff.png\"],[0.6,\"eat.png\"],[0.9,\"sniff.png\"]]"}}));
    return file("PLAnimalAnimationUI", {sprite("body", "stand.png", {0, 0})}, sequences);
}

std::string petHouseLayout() {
    std::vector<std::string> children{sprite("house", "1.png", {0, 0}, "\"member\":\"houseImage_\"")};
    constexpr Point places[] = {{52, 44}, {96, 58}, {8, 32}};
    for (int k = 0; k < 3; ++k) {
        // The shadow's node and the bowl's node share this position but are separate members, so
        // code can handle them apart. Names count from 1: bowl1 to bowl3.
        const std::string name = "bowl" + std::to_string(k + 1), at = "\"pos\":[" + number(places[k].x) + "," + number(places[k].y) + "]";
        children.push_back("\n  {\"type\":\"node\",\"member\":\"" + name + "Node\"," + at + ",\"children\":[" + sprite("", "object_shadow.png", {0, 2}, "\"scale\":0.32,\"member\":\"" + name + "Shadow\"", {0.5, 0.5}) + "]}");
        children.push_back("\n  {\"type\":\"node\",\"member\":\"" + name + "\"," + at + ",\"children\":[" + sprite("", "pet_bowl.png", {0, 0}) +
                           ",\n   {\"type\":\"node\",\"member\":\"" + name + "Food\",\"children\":[" + sprite("", "pet_food.png", {0, 9}) + "]}]}");
    }
    // The bowls are siblings of the house, not its children, so they stay still while it wobbles.
    return file("PLPetHouseAnimUI", children, {sequence("tap", 0.45, "", {{"house.scale", WOBBLE}})});
}

std::string walkerLayout(const std::string& picture, bool peddler) {
    const std::string front = "[[0,\"" + picture + ".png\"]]", back = "[[0,\"" + picture + "_back.png\"]]";
    const std::string still = "[[0,0]]", ground = "[[0,[0,0]]]", whole = "[[0,[1,1]]]";
    // The bubble is the code's own; what the body does is all here, so that no pose remains from the last one.
    const auto pose = [&](const std::string& name, double length, const std::string& next, const std::string& image, const std::string& pos, const std::string& rot, const std::string& scale) {
        return sequence(name, length, next, {{"body.image", image}, {"body.pos", pos}, {"body.rot", rot}, {"body.scale", scale}});
    };
    // One round is two hops of 6, leaning 4 to one side and then to the other. Keys are shares of
    // the length, so walking and running differ only in that number. It names itself as next and
    // so goes on until another sequence is played.
    const auto step = [&](const std::string& name, double length, const std::string& image) {
        const auto t = [&](double share) { return number(length * share); };
        return pose(name, length, name, image, "[[0,[0,0]],[" + t(0.25) + ",[0,6]],[" + t(0.5) + ",[0,0]],[" + t(0.75) + ",[0,6]],[" + t(1) + ",[0,0]]]",
                    "[[0,0],[" + t(0.25) + ",4],[" + t(0.5) + ",0],[" + t(0.75) + ",-4],[" + t(1) + ",0]]", whole);
    };
    const std::string breath = "[[0,[1,1]],[1.2,[1.015,0.975]],[2.4,[1,1]]]";
    std::vector<std::string> sequences;
    // The two kinds differ in names: a peddler has Idle1 to Idle3 and the runs, others a single
    // "Idle". Idle2 and Idle3 play once and lead back to Idle1, which repeats.
    if (peddler) {
        sequences = {pose("Idle1", 2.4, "Idle1", front, ground, still, breath), pose("Idle2", 2.4, "Idle1", front, ground, "[[0,0],[0.5,-7],[1.2,-7],[1.7,6],[2.1,6],[2.4,0]]", whole),
                     pose("Idle3", 1.6, "Idle1", front, "[[0,[0,0]],[0.25,[0,18],\"out:2\"],[0.5,[0,0],\"in:2\"],[0.75,[0,12],\"out:2\"],[1,[0,0],\"in:2\"],[1.6,[0,0]]]", still, whole),
                     step("RunFront", 0.34, front), step("RunBack", 0.34, back)};
    } else {
        sequences = {pose("Idle", 2.4, "Idle", front, ground, still, breath)};
    }
    sequences.push_back(step("WalkFront", 0.7, front));
    sequences.push_back(step("WalkBack", 0.7, back));
    // Two hops with their tops at 0.2 and 0.6. The squash is keyed to the landings at 0.4 and 0.8
    // and is over 0.1 later, so position and scale have to be retimed together.
    sequences.push_back(pose("Happy", 1.3, "", front, "[[0,[0,0]],[0.2,[0,26],\"out:2\"],[0.4,[0,0],\"in:2\"],[0.6,[0,26],\"out:2\"],[0.8,[0,0],\"in:2\"],[1.3,[0,0]]]", "[[0,0],[0.2,-7],[0.4,0],[0.6,7],[0.8,0]]", "[[0,[1,1]],[0.4,[1.06,0.92]],[0.5,[1,1]],[0.8,[1.06,0.92]],[0.9,[1,1]]]"));
    sequences.push_back(pose("Sad", 1.3, "", front, ground, "[[0,0],[0.25,-5],[0.5,5],[0.75,-5],[1,0]]", "[[0,[1,1]],[0.4,[1.04,0.92]],[1.1,[1.04,0.92]],[1.3,[1,1]]]"));
    // The touch area and the bubble stand beside the body, not inside it, and the sequences move
    // only the body; so neither hops nor leans with the walker.
    return file("PLWalkAnimationUI", {sprite("body", picture + ".png", {0, 0}),
        "\n  {\"type\":\"menu\",\"member\":\"walkTouchMenu_\",\"children\":[{\"type\":\"item\",\"member\":\"walkMenu_\",\"on\":\"walkPressed:\",\"pos\":[0,62],\"size\":[90,130]}]}",
        "\n  {\"type\":\"node\",\"member\":\"bubbleNode_\",\"pos\":[58,150],\"visible\":false,\"children\":[\n   {\"type\":\"nine\",\"image\":\"ui_bubble.png\",\"size\":[86,78]},\n"
        "   {\"type\":\"sprite\",\"member\":\"itemSprite_\",\"image\":\"base.png\",\"pos\":[0,3],\"scale\":0.6}]}"}, sequences);
}

}
