/*
 * Turns the XML of a skeleton into FigureData and works out how a bone moves between keys.
 * FigureData::read takes the bones first and the animations after them, because tracks refer to
 * bones by their index in the list. Picture names of bones and keys go through pictureNamed into
 * one list, so both hold numbers in place of names. For a given frame, BoneTrack::at mixes the
 * keys around it, and BonePose::matrix makes a transform of a pose.
 */
#include "platform/skeleton/figuredata.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/base/log.h"
#include "platform/base/numbers.h"

namespace solvane {

static double easeLinear(double t) { return t; }
static double easeIn(double t) { return t * t; }
static double easeOut(double t) { return 1 - (1 - t) * (1 - t); }
static double easeInOut(double t) { return t * t * (3 - 2 * t); }
// Stays at 0, so the pose waits at its key and jumps when the next one is reached.
static double easeHold(double) { return 0; }

static double (*easeNamed(std::string_view name))(double) {
    if (name == "in") return easeIn;
    if (name == "out") return easeOut;
    if (name == "inout") return easeInOut;
    if (name == "hold") return easeHold;
    return easeLinear;
}

Matrix BonePose::matrix() const {
    // skewY turns the x axis and skewX the y axis; when both are equal this is a plain rotation
    // with scale. Rotation 90 with scaleX 2 and no skew takes the x axis to (0, 2).
    double u = (rotation + skewY) * std::numbers::pi / 180, v = (rotation + skewX) * std::numbers::pi / 180;
    return {std::cos(u) * scaleX, std::sin(u) * scaleX, -std::sin(v) * scaleY, std::cos(v) * scaleY, x, y};
}

static BonePose between(const BonePose& a, const BonePose& b, double t) {
    // Angles are mixed as plain numbers: halfway from 350 to 10 is 180, not 0.
    auto mix = [t](double from, double to) { return from + (to - from) * t; };
    return {mix(a.x, b.x),         mix(a.y, b.y),           mix(a.rotation, b.rotation), mix(a.skewX, b.skewX),
            mix(a.skewY, b.skewY), mix(a.scaleX, b.scaleX), mix(a.scaleY, b.scaleY),     mix(a.alpha, b.alpha)};
}

BoneTrack::Now BoneTrack::at(double frame) const {
    // Before the first key its change already holds, but its picture and order don't yet.
    Now now{keys.front().change, BoneKey::unchanged, BoneKey::unchanged};
    for (std::size_t i = 0; i < keys.size() && keys[i].frame <= frame; ++i) {
        const BoneKey& key = keys[i];
        now.change = key.change;
        if (key.picture != BoneKey::unchanged) now.picture = key.picture;
        if (key.order != BoneKey::unchanged) now.order = key.order;
        // As the keys are sorted, this holds just for the last one reached, and the divisor is
        // above 0 even when keys share a frame. Keys at 0 and 10 with x 0 and 20 and ease "in":
        // frame 5 gives 0.5, eased 0.25, so x is 5. After the last key its change stays.
        if (i + 1 < keys.size() && keys[i + 1].frame > frame) {
            const BoneKey& next = keys[i + 1];
            now.change = between(key.change, next.change, key.ease((frame - key.frame) / (next.frame - key.frame)));
        }
    }
    return now;
}

int FigureData::boneNamed(std::string_view bone) const {
    for (std::size_t i = 0; i < bones.size(); ++i) {
        if (bones[i].name == bone) return static_cast<int>(i);
    }
    return -1;
}

int FigureData::pictureNamed(const std::string& picture) {
    if (picture.empty()) return BoneKey::none;
    auto at = std::find(pictures.begin(), pictures.end(), picture);
    // New names go to the end, so indexes given out before stay right.
    if (at == pictures.end()) at = pictures.insert(at, picture);
    return static_cast<int>(at - pictures.begin());
}

static void number(const XmlNode& node, std::string_view name, double& to) {
    if (double value = node.realOf(name); std::isfinite(value)) to = value;
}

static BonePose readPose(const XmlNode& node) {
    BonePose pose;
    number(node, "x", pose.x);
    number(node, "y", pose.y);
    number(node, "rotation", pose.rotation);
    number(node, "skewX", pose.skewX);
    number(node, "skewY", pose.skewY);
    number(node, "scaleX", pose.scaleX);
    number(node, "scaleY", pose.scaleY);
    number(node, "alpha", pose.alpha);
    return pose;
}

static BoneTrack readTrack(FigureData& figure, const XmlNode& node) {
    BoneTrack track{figure.boneNamed(node.textOf("bone")), {}};
    for (const XmlNode& keyNode : node.children("key")) {
        BoneKey key;
        number(keyNode, "frame", key.frame);
        key.change = readPose(keyNode);
        key.ease = easeNamed(keyNode.textOf("ease"));
        // An empty attribute means none, while a missing one leaves the key at unchanged.
        if (auto picture = keyNode.attribute("picture")) key.picture = figure.pictureNamed(std::string(*picture));
        if (keyNode.attribute("order")) key.order = std::max(0, keyNode.intOf("order"));
        track.keys.push_back(key);
    }
    // Keys of the same frame keep their order in the document, so that in at() the later one wins.
    std::stable_sort(track.keys.begin(), track.keys.end(), [](auto& a, auto& b) { return a.frame < b.frame; });
    return track;
}

Ref<FigureData> FigureData::read(const XmlNode& node) {
    auto figure = make<FigureData>();
    figure->name = node.textOf("name");
    auto complain = [&](const std::string& what) { logLine(LogLevel::error, "skeleton", figure->name + ": " + what); };
    for (const XmlNode& boneNode : node.children("bone")) {
        BoneData bone{boneNode.textOf("name"), -1, readPose(boneNode)};
        if (std::string parent = boneNode.textOf("parent"); !parent.empty()) {
            // Searches the bones read so far, which gives a parent a lower index than its child.
            // Bones below a dropped one are dropped too, unless an earlier bone has the same name.
            bone.parent = figure->boneNamed(parent);
            if (bone.parent < 0) {
                complain("bone " + bone.name + " has no parent " + parent + " before it");
                continue;
            }
        }
        bone.picture = figure->pictureNamed(boneNode.textOf("picture"));
        number(boneNode, "left", bone.left);
        number(boneNode, "top", bone.top);
        bone.figure = boneNode.textOf("figure");
        figure->bones.push_back(std::move(bone));
    }
    for (const XmlNode& animationNode : node.children("animation")) {
        FigureAnimation animation{animationNode.textOf("name")};
        animation.frames = std::max(1, animationNode.intOf("frames"));
        animation.loop = animationNode.textOf("loop") == "true";
        for (const XmlNode& trackNode : animationNode.children("track")) {
            BoneTrack track = readTrack(*figure, trackNode);
            // A track without keys is left out silently: at() reads the first key without asking.
            if (track.bone < 0) {
                complain("animation " + animation.name + " moves an unknown bone");
            } else if (!track.keys.empty()) {
                animation.tracks.push_back(std::move(track));
            }
        }
        figure->animations.push_back(std::move(animation));
    }
    return figure;
}

}  // namespace solvane
