/*
 * Moves the bones of a figure through its animations and shows their pictures as child nodes.
 * advance() moves the frame on, pose() works out the place of each bone from its resting pose, its
 * track and its parent, and stack() puts the nodes in order. stack() runs only when stale_ is set,
 * by a change of order, visibility or display. Parents must come before their children in the
 * data, since both passes read the parent's result.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/assets/atlas.h"
#include "platform/skeleton/figuredata.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

// Gives a node the place that a matrix describes.
static void place(Node& node, const Matrix& m) {
    // (a, b) is where the x axis goes and (c, d) where the y axis goes. For a plain rotation both
    // turns are equal, which leaves no skew.
    double turnX = std::atan2(m.b, m.a), scaleY = std::hypot(m.c, m.d), turnY = std::atan2(-m.c, m.d);
    // For a = 1, d = -1 this gives scaleY = -1 and no turn, where the first reading would be a y
    // axis turned by half a circle.
    if (m.determinant() < 0) {  // a mirrored axis, not one that is turned around
        scaleY = -scaleY;
        turnY = std::atan2(m.c, -m.d);
    }
    node.setPosition(m.tx, m.ty);
    node.setScale(std::hypot(m.a, m.b), scaleY);
    node.setRotation(turnX);
    // Brings the difference into half a turn either way: from 170 to -170 degrees is 20, not -340.
    node.setSkew(std::remainder(turnY - turnX, 2 * std::numbers::pi), 0);
}

// ---- Bone

SkeletonFigure* Bone::figure() const { return dynamic_cast<SkeletonFigure*>(display_.get()); }

// From here on pose() leaves the bone's picture alone, even when the node is null. The new display
// is in place before the old one is disposed. For a picture "hat", the texture "hat_worn" is
// preferred if there is one.
void Bone::setDisplay(const Ref<Node>& node) {
    if (removed_ || display_ == node) return;
    Ref<Node> old = display_;
    display_ = node;
    worn_ = true;
    if (old) old->dispose();
    if (auto* picture = dynamic_cast<Picture*>(node.get())) {
        GeneralFactory& library = GeneralFactory::instance();
        std::string worn = picture->texture()->name + "_worn", shown = picture->texture()->name;
        if (Ref<Texture> other = library.texture(worn)) {
            picture->setTexture(other);
            picture->fitTexture();
            shown = worn;
        }
        if (TextureAtlas* atlas = library.atlasOf(shown)) {
            Point joint = atlas->joint(shown);
            picture->setPivot(joint.x, joint.y);
        }
    }
    owner_->stale_ = true;
    owner_->pose();
}

void Bone::setVisible(bool visible) {
    if (visible == visible_) return;
    visible_ = visible;
    owner_->stale_ = true;
    owner_->pose();
}

// ---- SkeletonFigure

SkeletonFigure::SkeletonFigure(Ref<FigureData> data, Ref<FigureTextures> textures)
    : data_(std::move(data)), textures_(std::move(textures)), bones_(data_->bones.size()) {
    // The bones get their full number at once and aren't moved later, so pointers from bone() hold
    // as long as the figure.
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        bones_[i].owner_ = this;
        bones_[i].index_ = static_cast<int>(i);
        if (data_->bones[i].picture >= 0) show(bones_[i], data_->bones[i].picture);
    }
}

SkeletonFigure::~SkeletonFigure() = default;

const std::string& SkeletonFigure::label() const {
    static const std::string none;
    return animation_ < 0 ? none : data_->animations[animation_].name;
}

// Figures worn by bones are told first, and may know a label that this one doesn't. An unknown
// label leaves the animation of this figure as it is.
void SkeletonFigure::play(std::string_view label) {
    if (disposed()) return;
    for (Bone& bone : bones_) {
        if (SkeletonFigure* child = bone.figure()) child->play(label);
    }
    for (std::size_t i = 0; i < data_->animations.size(); ++i) {
        if (data_->animations[i].name != label) continue;
        animation_ = static_cast<int>(i);
        frame_ = 0;
        playing_ = true;
        pose();
        return;
    }
}

Bone* SkeletonFigure::bone(std::string_view name) {
    int i = data_->boneNamed(name);
    return i < 0 || bones_[i].removed_ ? nullptr : &bones_[i];
}

// The bone keeps its slot, since indices and the places of its children depend on it. stack()
// hides those children along with it.
void SkeletonFigure::removeBone(std::string_view name) {
    Bone* gone = bone(name);
    if (!gone) return;
    if (Ref<Node> display = std::exchange(gone->display_, nullptr)) display->dispose();
    gone->removed_ = true;
    stale_ = true;
    pose();
}

void SkeletonFigure::show(Bone& bone, int picture) {
    bone.picture_ = picture;
    Ref<Texture> texture = picture < 0 ? Texture::empty() : textures_->list[picture];
    // The cast holds because pose() calls this only for bones without a figure or a display set
    // from outside.
    auto* node = static_cast<Picture*>(bone.display_.get());
    if (!node) {
        bone.display_ = make<Picture>(texture);
        node = static_cast<Picture*>(bone.display_.get());
        stale_ = true;
    } else {
        node->setTexture(texture);
        node->fitTexture();
    }
    const BoneData& data = data_->bones[bone.index_];
    // Puts the bone's origin at the right spot of the picture: left = -10 and top = -20 give the
    // pivot (10, 20).
    node->setPivot(-data.left, -data.top);
}

void SkeletonFigure::pose() {
    std::vector<const BoneTrack*> tracks(bones_.size());
    if (animation_ >= 0) {
        for (const BoneTrack& track : data_->animations[animation_].tracks) tracks[track.bone] = &track;
    }
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        Bone& bone = bones_[i];
        const BoneData& data = data_->bones[i];
        // Starts from rest each time, so changes don't add up from frame to frame. Offsets and
        // angles are added, scales and alpha multiplied: a resting scale of 2 with a change of 0.5
        // gives 1.
        BonePose pose = data.rest;
        int picture = data.picture, order = BoneKey::none;
        if (tracks[i]) {
            BoneTrack::Now now = tracks[i]->at(frame_);
            pose.x += now.change.x;
            pose.y += now.change.y;
            pose.rotation += now.change.rotation;
            pose.skewX += now.change.skewX;
            pose.skewY += now.change.skewY;
            pose.scaleX *= now.change.scaleX;
            pose.scaleY *= now.change.scaleY;
            pose.alpha *= now.change.alpha;
            if (now.picture != BoneKey::unchanged) picture = now.picture;
            if (now.order != BoneKey::unchanged) order = now.order;
        }
        // Worked out for bones without a display too, as their children build on it.
        bone.place_ = data.parent < 0 ? pose.matrix() : bones_[data.parent].place_ * pose.matrix();
        if (order != bone.order_) stale_ = true;
        bone.order_ = order;
        if (!bone.worn_ && !bone.removed_ && data.figure.empty() && picture != bone.picture_) show(bone, picture);
        if (!bone.display_) continue;
        place(*bone.display_, bone.place_);
        bone.display_->setAlpha(pose.alpha);
    }
    if (stale_) stack();
}

void SkeletonFigure::stack() {
    stale_ = false;
    std::vector<Bone*> order, moved;
    std::vector<bool> gone(bones_.size());
    for (std::size_t i = 0; i < bones_.size(); ++i) {
        int parent = data_->bones[i].parent;
        // Hiding or removing a bone takes everything below it along.
        gone[i] = !bones_[i].visible_ || bones_[i].removed_ || (parent >= 0 && gone[parent]);
        (bones_[i].order_ < 0 ? order : moved).push_back(&bones_[i]);
    }
    // Bones with an order of their own are put in from the lowest up, so that a later one doesn't
    // push an earlier one from its position. With A, B, C in place, D of order 1 gives A, D, B, C;
    // an order past the end goes on top.
    std::stable_sort(moved.begin(), moved.end(), [](Bone* a, Bone* b) { return a->order_ < b->order_; });
    for (Bone* bone : moved) {
        auto at = std::min(static_cast<std::size_t>(bone->order_), order.size());
        order.insert(order.begin() + static_cast<std::ptrdiff_t>(at), bone);
    }
    int depth = 0;
    for (Bone* bone : order) {
        Node* node = bone->display_.get();
        if (!node) continue;
        if (gone[bone->index_]) {
            if (node->parent() == this) remove(node);
        } else {
            insert(node, depth++);
        }
    }
}

void SkeletonFigure::advance(double seconds) {
    if (!playing_) return;
    const FigureAnimation& animation = data_->animations[animation_];
    frame_ += seconds * framesPerSecond;
    // The small margin lets a sum of 23.9999999 count as frame 24 in spite of rounding.
    bool ended = frame_ + 1e-6 >= animation.frames;
    if (ended) {
        // A loop keeps what it ran over: 25.5 of 24 frames goes on at 1.5. The max catches a
        // result just below 0 when the margin is taken off again. Without a loop the figure stays
        // at its end.
        frame_ = animation.loop ? std::max(0.0, std::fmod(frame_ + 1e-6, animation.frames) - 1e-6) : animation.frames;
        playing_ = animation.loop;
    }
    pose();
    for (Bone& bone : bones_) {
        if (SkeletonFigure* child = bone.figure()) child->advance(seconds);
    }
    if (ended) raise(Event::complete);  // may play something else, or dispose us
}

void SkeletonFigure::dispose() {
    playing_ = false;
    leaveClock();
    for (Bone& bone : bones_) {
        // Taken out of the bone first, so that the bone no longer refers to a display that is
        // being disposed.
        if (Ref<Node> display = std::exchange(bone.display_, nullptr)) display->dispose();
    }
    Group::dispose();
}

}  // namespace solvane
