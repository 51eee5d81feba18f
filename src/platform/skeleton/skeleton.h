// Figures that move on bones. Documents and pictures are described in res/FORMATS.md.
//
//     Ref<SkeletonFigure> ant = GeneralFactory::instance().buildArmature("ant_boy");
//     ant->play("stand");
//     ant->joinClock(skeletonClock());
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/client.h"
#include "platform/display/node.h"
#include "platform/tween/clocked.h"

namespace solvane {

class SkeletonFigure;
class TextureAtlas;
class XmlDocument;
struct FigureData;
struct FigureTextures;

// All skeletons of the client, by the names that their files have. Documents and atlases may come in any order.
class GeneralFactory {
  public:
    static GeneralFactory& instance() { return Client::of<GeneralFactory>(); }
    GeneralFactory();
    ~GeneralFactory();

    // Registers a document under its own `name`, an atlas under that of its file. False and an ERROR in the log when
    // the name is taken (the old one stays) or the document isn't one of skeletons.
    bool addSkeletonByData(const XmlDocument& document);
    bool addBoneAtalsByObject(const Ref<TextureAtlas>& atlas);
    bool isSkeletonExist(std::string_view name) const { return documents_.contains(name); }
    bool isBoneAltasExist(std::string_view name) const { return atlases_.contains(name); }
    // Unknown names are ignored. Figures that were built live on.
    void removeSkeleton(std::string_view name);
    void removeBoneAtlas(std::string_view name);

    // A new figure of this name from any document, in its rest pose; none when no document has it.
    Ref<SkeletonFigure> buildArmature(std::string_view figure);
    bool hasFigure(std::string_view figure) const { return find(figure) != nullptr; }

    // From one atlas, or from any when `atlas` is "". None when it is missing.
    Ref<Texture> texture(std::string_view picture, std::string_view atlas = {}) const;
    // The same as a node of twice that size, as pictures of skeletons show when they stand alone.
    Ref<Picture> getTextureDisplay(std::string_view picture, std::string_view atlas = {}) const;

  private:
    friend class Bone;
    using Figures = std::vector<Ref<FigureData>>;
    FigureData* find(std::string_view figure) const;
    TextureAtlas* atlasOf(std::string_view picture) const;
    void forgetTextures();

    std::vector<FigureData*> building_;  // figures in figures, the outermost first
    std::map<std::string, Figures, std::less<>> documents_;
    std::map<std::string, Ref<TextureAtlas>, std::less<>> atlases_;
};

// The clock of figures, which the display root drives from its frame handler. A figure off the clock is frozen and can
// be played again; one that ends leaves by itself.
FrameClock& skeletonClock();

// A joint of a figure with what hangs on it. Lives as long as the figure.
class Bone {
  public:
    // The picture or child figure that hangs here, for filters and a visibility of its own; none when nothing does. It
    // is a child of the figure, which places it anew in every frame.
    Node* display() const { return display_.get(); }
    SkeletonFigure* figure() const;  // the child figure, or none
    // Hangs something else here and disposes the old. A picture of the skeletons lies with its joint on the bone's (and
    // may have a worn look of its own), anything else with its pivot. Null shows nothing.
    void setDisplay(const Ref<Node>& node);
    // A hidden bone takes along what hangs on it.
    void setVisible(bool visible);
    bool visible() const { return visible_; }
    Point joint() const { return {place_.tx, place_.ty}; }  // in points of the figure

  private:
    friend class SkeletonFigure;
    friend class GeneralFactory;
    SkeletonFigure* owner_ = nullptr;
    int index_ = 0;
    Ref<Node> display_;
    Matrix place_;
    int order_ = -1;    // place that an animation gives it; −1 = its own
    int picture_ = -1;  // of the document's pictures
    bool visible_ = true, removed_ = false;
    bool worn_ = false;  // the game has put the display here: animations don't change it
};

// A group whose children are what hangs on the bones. Raises Event::complete when an animation reaches its end: a
// looping one every time round.
class SkeletonFigure : public Group, public Clocked {
  public:
    ~SkeletonFigure() override;

    // Starts an animation from its beginning and shows its first pose at once. An unknown label is harmless: the figure
    // goes on with what it does.
    void play(std::string_view label);
    void stop() { playing_ = false; }  // keeps the pose
    bool isPlaying() const { return playing_; }
    const std::string& label() const;  // of the animation played last, or ""

    Bone* bone(std::string_view name);       // none when the figure has none, or it was removed
    void removeBone(std::string_view name);  // with what hangs on it

    void advance(double seconds) override;
    void dispose() override;

  private:
    friend class GeneralFactory;
    friend class Bone;
    SkeletonFigure(Ref<FigureData> data, Ref<FigureTextures> textures);
    void pose();
    void show(Bone& bone, int picture);
    void stack();  // puts the children into drawing order

    Ref<FigureData> data_;
    Ref<FigureTextures> textures_;
    std::vector<Bone> bones_;
    int animation_ = -1;
    double frame_ = 0;
    bool playing_ = false, stale_ = true;
};

}  // namespace solvane
