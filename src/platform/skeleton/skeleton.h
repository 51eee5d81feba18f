// Figures that move on bones. Documents and pictures are described in res/FORMATS.md.
//
//     auto ant = SkeletonLibrary::instance().build("ant_boy");
//     ant->play("stand");
//     SkeletonClock::instance().add(ant.get());
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/display/node.h"
#include "platform/loop.h"

namespace solvane {

struct FigureData;
class SkeletonFigure;

// A picture of a skeleton's atlas.
struct SkeletonPicture {
    Ref<Texture> texture;
    Point joint;  // what lies on a bone's joint when the picture is worn; points from the untrimmed upper left corner
};
using SkeletonPictures = std::map<std::string, SkeletonPicture, std::less<>>;

// All skeletons of the client, by the names that their files have. Documents and atlases may come in any order.
class SkeletonLibrary {
  public:
    static SkeletonLibrary& instance();
    SkeletonLibrary();
    ~SkeletonLibrary();

    // Registers a document under its own `name`. Returns false and logs an ERROR when it can't be read or the name is
    // taken; the old one stays.
    bool addDocument(std::string_view xml);
    // Registers the pictures of an atlas. False and an ERROR when the name is taken.
    bool addAtlas(std::string_view name, SkeletonPictures pictures);
    // The same from the atlas's own description (NAME.xml) and its page.
    bool addAtlas(std::string_view name, std::string_view xml, const Ref<Texture>& page);
    bool hasDocument(std::string_view name) const;
    bool hasAtlas(std::string_view name) const;
    // Unknown names are ignored. Figures that were built live on.
    void removeDocument(std::string_view name);
    void removeAtlas(std::string_view name);

    // A new figure of this name from any document, or none. Shows the rest pose and stands still.
    Ref<SkeletonFigure> build(std::string_view figure);
    bool hasFigure(std::string_view figure) const;

    // A picture from one atlas, or from any when `atlas` is "". None when it is missing.
    const SkeletonPicture* find(std::string_view picture, std::string_view atlas = {}) const;
    // The same as a node: twice the picture's own size, as pictures of skeletons show when they stand alone.
    Ref<Picture> picture(std::string_view picture, std::string_view atlas = {}) const;

  private:
    friend class SkeletonFigure;
    struct Document;
    const FigureData* figure(std::string_view name) const;

    std::map<std::string, std::unique_ptr<Document>, std::less<>> documents_;
    std::map<std::string, SkeletonPictures, std::less<>> atlases_;
};

// Steps the figures that are on it. The display root drives it from its frame handler; a figure off the clock is frozen
// and can be played again.
class SkeletonClock : public FrameClock {
  public:
    static SkeletonClock& instance();
};

// A joint of a figure with what hangs on it. Lives as long as the figure, or until it is removed.
class Bone {
  public:
    const std::string& name() const;
    // The picture or the child figure that hangs here; for filters and visibility of its own. None when nothing does.
    Node* display() const { return display_.get(); }
    SkeletonFigure* figure() const;  // the child figure, or none
    // Replaces what hangs here by a picture or any node; the old one is disposed. A picture of the skeletons lies with
    // its joint on the bone's, in the bone's size; another node with its pivot. Null and the empty texture show
    // nothing.
    void setDisplay(Ref<Node> node);
    // A hidden bone takes along what hangs on it.
    void setVisible(bool visible);
    bool visible() const { return visible_; }
    double x() const { return place_.tx; }  // the joint in the figure's points
    double y() const { return place_.ty; }

  private:
    friend class SkeletonFigure;
    SkeletonFigure* owner_ = nullptr;
    int index_ = 0;
    Ref<Node> holder_;  // stands at the joint when the node's own place has to stay free
    Ref<Node> display_;
    Matrix place_;
    double alpha_ = 1;
    int order_ = 0;
    int picture_ = -1;  // of the document that is shown; −1 = what the game has put here
    bool visible_ = true, removed_ = false, worn_ = false;
};

// The children of the group are what hangs on the bones. Raises Event::complete whenever an animation reaches its end:
// a looping one every time round.
class SkeletonFigure : public Group, public Animated {
  public:
    ~SkeletonFigure() override;

    // Starts an animation and shows its first pose at once. An unknown label is harmless: the figure goes on.
    void play(std::string_view label);
    void stop();                       // keeps the pose
    const std::string& label() const;  // what was played last, or ""
    bool isPlaying() const { return playing_; }
    bool has(std::string_view label) const;

    Bone* bone(std::string_view name);  // none when the figure has none, or it was removed
    void removeBone(std::string_view name);

    void advance(double seconds) override;
    void dispose() override;

  private:
    friend class SkeletonLibrary;
    friend class Bone;
    explicit SkeletonFigure(Ref<FigureData> data);
    void pose();

    Ref<FigureData> data_;  // shared by all figures of the name
    std::vector<Bone> bones_;
    int animation_ = -1;
    double frame_ = 0;
    bool playing_ = false;
};

}  // namespace solvane
