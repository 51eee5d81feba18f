// Numbers, names and addresses that the whole client shares. What depends on the edition follows Settings.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

struct Constants {
    static constexpr int STAGE_WIDTH = 1365, STAGE_HEIGHT = 768;  // points
    static constexpr double scaleFactor = 0.5;  // names the texture folders: pictures for 2730 × 1536 at most
    static constexpr double Gravity = 1.2;      // of projectiles: points a frame, each frame
    static constexpr int starR = 130;           // diameter of the circle around a firing point, in points
    static constexpr const char* fontNames = "Verdana,Heiti SC,Helvetica Neue,Helvetica,Roboto,Arial,_sans";
    static constexpr const char* MapSavePathName = "MAP_SMALL";
    static constexpr const char* SaveMapPath = "res/MAP_SMALL/";

    // ---- switches of the build
    static constexpr int editions = 3;
    static int lanVersion();  // the edition: 1 Chinese, 2 Vietnamese, 3 Indonesian; throws for any other
    static bool debug();
    static bool isLocal();
    static int mgid();  // server group
    static bool isPC();

    // Set for as long as the first lesson is shown.
    static bool isFresh();
    static void setFresh(bool fresh);

    // ---- the edition
    static int sid();  // number of its site
    static std::string SiteVersion();
    static std::string folder();  // of its resources: "zh", "facebookvn", "facebookid"
    // What a list with an entry for each edition has for this one.
    template <class T>
    static const T& ofEdition(const T (&list)[editions]) {
        return list[lanVersion() - 1];
    }

    // ---- addresses
    static std::string IpAddress();  // the gateway's root, with "/" at its end
    static std::string WebGateway();
    static std::string DeviceLoginURL();
    static std::string TestLoginURL();
    static std::string QQLoginURL();
    static std::string ResUrl();  // of the resource server, with "/" at its end; callers add another one
    static std::string MapUrl();
    static std::string ActivityWebURL();  // a JSON text is put at its end
    static std::string PaymentInfoUrl();  // "" in editions without a product list
    static std::string fanPage(int edition);
    static std::string storePage();  // where this device gets the app; "" = nowhere
    static std::string supportMail();

    // ---- site and app under which the pay service counts payments
    static constexpr int paymentAndroidSid = 7, paymentAndroidAppId = 243;
    static constexpr int paymentIOSSid = 5, paymentIOSAppid = 278;

    // ---- the channel through which this build reaches its players
    struct Channel {
        int id = 100, appid = 0;
        std::string key;  // "" when appid is 0
    };
    static Channel getChannelApp();
    static int getChannelId() { return getChannelApp().id; }

    // ---- goods and figures
    // The word in the names of a category's pictures, "weapon" for 11; "" when it has none.
    static std::string_view getGoodsNameById(int category);
    // Skeletons that all screens share: their atlases have one pixel a point.
    static const std::vector<std::string>& SkelotonDataNameArr();
    // A random name of two or more characters. sex 0: a boy's.
    static std::string makeName(int sex);
};

}  // namespace solvane
