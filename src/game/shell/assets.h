// Pictures, sounds and layouts of the whole game, and the part of the stage that this screen shows.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/assets.h"
#include "platform/display/geometry.h"
#include "platform/display/node.h"

namespace solvane {

class ParticleEmitter;

// An asset manager that also knows maps, goods and the places of things on screens.
class ResAssetManager : public AssetManager {
  public:
    ResAssetManager();

    // As the base's, but a damaged file in storage makes room for the package's or the server's, which is loaded in
    // its place; the next update fetches a new one.
    template <class... X>
    void load(X&&... progress) {
        loadHealing(Progress(std::forward<X>(progress)...));
    }

    // ---- maps: `name` is "map_" and the id
    void enqueueMap(std::string_view name);  // ground and background: from the package, storage or the server
    Ref<Texture> getMapTexture(int mapId, std::string_view kind = "");  // kind "bg": the background
    void removeMapTexture(int mapId, std::string_view kind = "");
    // Keeps a map's picture in storage, unless it is there. `fileName` is that on the server.
    static void saveMap(std::string_view fileName, std::string_view bytes);

    // ---- the atlases of the town give their memory to a fight, some of them from enqueueMap() on
    void restTown();
    void expectTown();  // while the end of a fight is shown, which leads back to where it began
    void wakeTown();

    // ---- pictures of goods, from the shared skeletons; none when there is no such picture
    Ref<Picture> getGoodsImage(int category, int frame);
    // Fitted into the rectangle and centred there; never enlarged.
    Ref<Picture> getGoodsImageByRect(int category, int frame, const Rect& rect);

    // ---- places from ScreensPos.xml, in points of their screen
    using Places = std::map<std::string, Rect, std::less<>>;
    const Places* getScreenPos(std::string_view screen) const;  // none when unknown

    void purge() override;  // the places too

  protected:
    double getScaleFactor(const std::string& name) override;
    bool getUseMipMaps(const std::string& name) override;
    bool mayRest(const std::string& name) override;
    bool keepsBitmap(const std::string& name) override;
    bool isHollow(const std::string& name, const XmlDocument& document) override;
    bool takeXml(const std::string& name, const Ref<XmlDocument>& document) override;
    void saveFileToRes(const std::string& address, const std::string& bytes) override;

  private:
    void loadHealing(Progress progress, std::vector<std::string> failedBefore = {});
    bool replaceDamaged(const std::string& place);
    void addPlaces(const XmlDocument& document);
    std::map<std::string, Places, std::less<>> places_;
};

struct Assets {
    static ResAssetManager& sAsset();                       // the whole game's
    static ResAssetManager& btAsset() { return sAsset(); }  // that of fights, which have none of their own

    // By getScreenPos(). None, and once an error in the log, when there is no such place.
    static std::optional<Rect> getPosition(std::string_view screen, std::string_view item);
    static std::optional<Rect> findPosition(std::string_view screen, std::string_view item);  // that may be missing
    // Gives a node its place and size by getPosition(); texts shrink to fit.
    static void positionDisplay(Node& node, std::string_view screen, std::string_view item);
    static Ref<Picture> picture(std::string_view name);  // a new one; empty when the name is unknown
    static Ref<Texture> emptyTexture();                  // one clear pixel, shared

    // The part of the stage that can be seen, in its points. Screens pin their buttons to its corners and edges.
    static Rect visible();
    static Point leftTop(), rightTop(), leftBottom(), rightBottom();
    static Point leftCenter(), rightCenter(), topCenter(), bottomCenter();
};

// Trails that shells carry, lent and given back.
struct ParticleAssets {
    static Ref<ParticleEmitter> checkOut();  // none when all are out: the shell flies without
    static void checkIn(const Ref<ParticleEmitter>& trail);
};

}  // namespace solvane
