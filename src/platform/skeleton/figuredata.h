// What a skeleton document says, shared by all figures that are built from it.
#pragma once
#include <string>
#include <vector>

#include "platform/base/xml.h"
#include "platform/display/texture.h"

namespace solvane {

// Place and looks of a bone in its parent's space; angles in degrees.
struct BonePose {
    double x = 0, y = 0, rotation = 0, skewX = 0, skewY = 0, scaleX = 1, scaleY = 1, alpha = 1;
    Matrix matrix() const;
};

struct BoneData {
    std::string name;
    int parent = -1;  // stands before it in the list
    BonePose rest;
    int picture = -1;          // of FigureData::pictures
    double left = 0, top = 0;  // the picture's corner, from the joint
    std::string figure;        // that hangs here
};

struct BoneKey {
    static constexpr int none = -1, unchanged = -2;
    double frame = 0;
    BonePose change;  // added to the rest pose; factors multiply it
    double (*ease)(double) = nullptr;
    int picture = unchanged;  // of FigureData::pictures, or none
    int order = unchanged;
};

struct BoneTrack {
    int bone = 0;
    std::vector<BoneKey> keys;  // at least one, by frame

    struct Now {
        BonePose change;
        int picture, order;
    };
    Now at(double frame) const;
};

struct FigureAnimation {
    std::string name;
    double frames = 1;
    bool loop = false;
    std::vector<BoneTrack> tracks;
};

struct FigureTextures : RefCounted {
    std::vector<Ref<Texture>> list;  // as FigureData::pictures; the empty one for what is missing
};

struct FigureData : RefCounted {
    std::string name;
    std::vector<BoneData> bones;
    std::vector<FigureAnimation> animations;
    std::vector<std::string> pictures;
    Ref<FigureTextures> textures;  // found when a figure is first built

    // Bones without a known parent, tracks without a bone and the like are left out and logged.
    static Ref<FigureData> read(const XmlNode& figure);
    int boneNamed(std::string_view name) const;  // −1 = none
    int pictureNamed(const std::string& name);   // "" = BoneKey::none
};

}  // namespace solvane
