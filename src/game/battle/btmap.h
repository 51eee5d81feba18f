// The ground that shells break: what is seen, and the terrain beneath it. Both are cut alike.
#pragma once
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
    void setMapSolid(bool solid) { terrain_.mapSolid = solid; }

    // Cuts the crater of a blast of this radius: a hole, and a rim on the ground around it.
    void slotting(std::string_view brink, int radius, Point at);

    Node* ground() const { return shown_.get(); }  // what is seen of it, as large as the map; none without pixels
    Ref<Texture> picture() const { return ground_ ? ground_->texture() : nullptr; }

    void dark();  // while an anger shot plays
    void unDark();

    void dispose() override;

  private:
    void paint();
    void cutPicture(std::string_view brink, int radius, Point at);

    int id_;
    Terrain terrain_;
    Ref<PaintTexture> ground_;
    Ref<Picture> shown_;
    Ref<Quad> darkness_;
};

}  // namespace solvane
