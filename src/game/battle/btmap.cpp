/*
 * Keeps the terrain that shells hit and the picture on the screen alike while craters are cut. The
 * constructor reads the shape into terrain_, and paint makes ground_, a texture that can be drawn
 * on. slotting cuts the terrain first and the picture only if that reports a cut. After remember,
 * kept_ holds the old terrain and the pieces of picture that cuts replace, until settle drops them
 * or takeBack restores both.
 */
#include "game/battle/btmap.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "game/battle/sounds.h"
#include "game/shell/assets.h"
#include "platform/base/log.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

// None: the music goes on.
const char* musicOf(int mapId) {
    static const std::map<int, const char*> music = {{1001, "Music 6"}, {1203, "Music 6"},  {1002, "Music 7"},
                                                     {1201, "Music 7"}, {1204, "Music 7"},  {1003, "Music 8"},
                                                     {1102, "Music 8"}, {1202, "Music 8"},  {1004, "Music 9"},
                                                     {1104, "Music 9"}, {1005, "Music 10"}, {1103, "Music 10"}};
    const auto known = music.find(mapId);
    return known == music.end() ? nullptr : known->second;
}

Ref<Picture> centred(std::string_view texture) {
    auto picture = Assets::picture(texture);
    picture->centrePivot();
    return picture;
}

}  // namespace

BtMap::BtMap(int mapId) : id_(mapId) {
    if (const char* music = musicOf(mapId)) battleMusic(music);
    const std::string name = "map_" + std::to_string(mapId);
    if (const Shape* shape = Assets::btAsset().getBitmapData(name)) {
        terrain_ = Terrain(*shape);
    } else {
        logLine(LogLevel::error, "BtMap", "no ground for map " + name);
    }
    if (mapWidth() > 0) paint();
    // After paint, which still reads this picture.
    Assets::btAsset().removeMapTexture(mapId);
}

void BtMap::paint() {
    const Ref<Texture> picture = Assets::btAsset().getMapTexture(id_);
    ground_ = picture ? make<PaintTexture>(picture) : make<PaintTexture>(mapWidth(), mapHeight());
    shown_ = make<Picture>(ground_->texture());
    add(shown_);
    // Beyond the edges too: a trembling view shows a little of what lies there.
    darkness_ = make<Quad>(3 * mapWidth(), 3 * mapHeight(), 0);
    // For a map 1000 wide the quad is 3000 wide and covers -1000 to 2000. It joins the children
    // only in dark().
    darkness_->setPosition(-mapWidth(), -mapHeight());
    darkness_->setTouchable(false);
    darkness_->setAlpha(0);
}

void BtMap::slotting(std::string_view brink, int radius, Point at) {
    const Shape* hole = Assets::sAsset().getBitmapData("k1");
    if (!hole) {
        logLine(LogLevel::error, "BtMap", "no shape for craters");
        return;
    }
    if (terrain_.slotting(*hole, radius, at)) cutPicture(brink, radius, at);
}

void BtMap::cutPicture(std::string_view brink, int radius, Point at) {
    if (!ground_) return;
    auto hole = centred("k1"), rim = centred(brink);
    const Terrain::Cut cut = Terrain::cutOf(hole->width(), radius, at);
    // Before anything is drawn, or the piece would already show the crater. The larger picture
    // sets its size.
    if (kept_) keep(std::max(hole->width(), rim->width()) * cut.scale, cut.centre);
    for (Picture* picture : {hole.get(), rim.get()}) {
        picture->setPosition(cut.centre.x, cut.centre.y);
        picture->setScale(cut.scale);
    }
    // The hole first: erasing after the rim would take away the part of it that overlaps the hole.
    ground_->draw(*hole, Blend::erase);
    ground_->draw(*rim, Blend::addex);
}

void BtMap::remember() { kept_ = Kept{terrain_, {}}; }

void BtMap::keep(double size, Point centre) {
    // Whole numbers keep the copy on the pixel grid. A size of 61.3 becomes 66, and around 100.5
    // the corner is 67, so the piece covers the cut with a margin.
    const double side = std::ceil(size) + 4;
    const Point corner{std::floor(centre.x - side / 2), std::floor(centre.y - side / 2)};
    auto piece = make<PaintTexture>(side, side);
    auto whole = make<Picture>(ground_->texture());
    whole->setPosition(-corner.x, -corner.y);
    piece->draw(*whole, Blend::none);
    kept_->pieces.emplace_back(piece, corner);
}

void BtMap::takeBack() {
    if (!kept_) return;
    terrain_ = std::move(kept_->terrain);
    // From the last to the first: where craters overlap, a later piece already shows the earlier
    // crater, and the earlier piece must be drawn over it. Blend::none replaces pixels,
    // transparent ones included.
    for (auto at = kept_->pieces.rbegin(); at != kept_->pieces.rend(); ++at) {
        auto piece = make<Picture>(at->first->texture());
        piece->setPosition(at->second.x, at->second.y);
        ground_->draw(*piece, Blend::none);
    }
    kept_.reset();
}

void BtMap::dark() {
    if (!darkness_) return;
    add(darkness_);
    tweens().removeAll(darkness_.get());
    tween(darkness_.get(), 0.5).to(Prop::alpha, 0.5);
}

void BtMap::unDark() {
    if (!darkness_) return;
    // Stops a darkening still under way, so that two tweens don't pull at alpha. The quad leaves
    // after the fade, not before.
    tweens().removeAll(darkness_.get());
    tween(darkness_.get(), 0.5).to(Prop::alpha, 0).onComplete(darkness_.get(), [quad = darkness_.get()] {
        quad->removeFromParent();
    });
}

void BtMap::dispose() {
    if (!disposed()) Assets::btAsset().removeMapTexture(id_, "bg");
    terrain_ = {};
    kept_.reset();
    ground_ = nullptr;
    // It is a child only while the map is dark, so it is disposed by itself.
    if (darkness_) darkness_->dispose();
    Group::dispose();
}

}  // namespace solvane
