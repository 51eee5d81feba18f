// The ground that shells break: what is seen, and the terrain beneath it. Both are cut alike.
#pragma once
#include <optional>
#include <vector>

#include "game/battle/core/terrain.h"
#include "platform/display/painttexture.h"

namespace solvane {

class BtMap : public Group {
  public:
    // Takes the pictures of the map from the fight's assets and starts its music. Without its pixels the map is empty:
    // everything falls through.
    explicit BtMap(int mapId);

    int getMapId() const { return id_; }
    Terrain& terrain() { return terrain_; }
    int mapWidth() const { return terrain_.width(); }
    int mapHeight() const { return terrain_.height(); }

    // Cuts the crater of a blast of this radius: a hole, and a rim on the ground around it.
    void slotting(std::string_view brink, int radius, Point at);
    // What is cut from here on can be taken back, until it is settled.
    void remember();
    void settle() { kept_.reset(); }
    void takeBack();

    Node* ground() const { return shown_.get(); }  // what is seen of it, as large as the map; none without pixels
    Ref<Texture> picture() const { return ground_ ? ground_->texture() : nullptr; }

    void dark();  // while an anger shot plays
    void unDark();

    void dispose() override;

  private:
    void paint();
    void cutPicture(std::string_view brink, int radius, Point at);
    void keep(double size, Point centre);

    struct Kept {
        Terrain terrain;
        std::vector<std::pair<Ref<PaintTexture>, Point>> pieces;  // of the picture, with their places
    };
    std::optional<Kept> kept_;
    int id_;
    Terrain terrain_;
    Ref<PaintTexture> ground_;
    Ref<Picture> shown_;
    Ref<Quad> darkness_;
};

}  // namespace solvane
