// One screen on which everything that the platform does can be seen at once, for whoever changes it.
#pragma once
#include "platform/assets/assets.h"
#include "platform/display/node.h"
#include "platform/display/shape.h"
#include "platform/sound/sound.h"

namespace solvane {

class ParticleEmitter;
class PaintTexture;
class SkeletonFigure;
class TextBox;

class SampleAssets : public AssetManager {
  public:
    SampleAssets() : AssetManager(0.5) {}

  protected:
    double getScaleFactor(const std::string& name) override;
    bool keepsBitmap(const std::string& name) override { return name == "map_1001"; }
};

class SampleScene : public Group {
  public:
    SampleScene();
    void dispose() override;

  private:
    void loaded(double share);
    void build();

    // The field: ground that breaks, ants that walk on it, a shell on its way.
    void buildField();
    void walk();
    void fire();
    void blast();
    double groundAt(double x, double from) const;

    // The panel: texts, inputs, lists.
    void buildPanel();
    void buildShelf();
    void buildWords();
    void ask();

    SampleAssets assets_;
    Ref<Group> field_;
    Ref<TextBox> notice_, clock_;
    Ref<Quad> bar_;
    Ref<PaintTexture> ground_;
    Shape solid_;  // the ground as shells and feet feel it
    std::vector<Ref<SkeletonFigure>> ants_;
    Ref<Picture> shell_;
    Ref<ParticleEmitter> trail_;
    Ref<Picture> strength_;
    Ref<Channel> music_;
    Point speed_;
    double blastRadius_ = 70;
};

}  // namespace solvane
