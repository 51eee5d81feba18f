/*
 * Turns the edition's number and the settings into the site number, resource folder, channel and
 * web addresses of the client. The edition picks a row of the edition table, and the version text
 * in that row then finds the channel. Addresses grow from the root in IpAddress() and are built
 * anew at each call. The lists of goods, skeletons and names need no settings.
 */
#include "game/shell/constants.h"

#include <stdexcept>

#include "game/shell/mathhelper.h"
#include "game/shell/settings.h"
#include "platform/base/text.h"
#include "platform/client.h"
#include "platform/native/app.h"

namespace solvane {
namespace {

struct Edition {
    int sid;
    const char *version, *folder;
};
// The order is the edition's number less one: edition 2 takes the second row, site 110 and folder
// facebookvn. ofEdition() accepts only arrays of exactly Constants::editions entries, so a row too
// many or too few does not compile.
constexpr Edition editions[] = {
    {138, "91I-IOS", "zh"},
    {110, "91I-IOS", "facebookvn"},
    {111, "facebook-id-Android", "facebookid"},
};
const Edition& edition() { return Constants::ofEdition(editions); }

struct ChannelRow {
    const char* version;
    int id, appid;
};
// getChannelApp() takes the first row whose version matches, so a version must stand here once,
// while ids may repeat, as 4 and 13 do. With an appid of 0 no key is looked up.
constexpr ChannelRow channels[] = {
    {"ruz-qv-Android", 1, 101270},
    {"91I-IOS", 3, 0},
    {"KuaiYong-IOS", 4, 0},
    {"anzhi-qv-Android", 5, 101261},
    {"appchina-qv-Android", 6, 101262},
    {"baidu-qv-Android", 7, 101263},
    {"hiapk-qv-Android", 8, 101264},
    {"jifeng-qv-Android", 9, 101265},
    {"360-qv-Android", 10, 101266},
    {"wdj-qv-Android", 11, 101267},
    {"yingyongbao-qv-Android", 12, 101268},
    {"pellam-Android", 13, 101269},
    {"xiaomi-qv-Android", 13, 101269},
    {"facebook-id-Android", 4, 0},
};

struct Word {
    int category;
    std::string_view word;
};
constexpr Word words[] = {
    {1, "Clothes"},         {2, "Shoes"},         {4, "Ring"},      {5, "Necklace"},  {6, "Helm"},
    {7, "Glove"},           {8, "wing"},          {11, "weapon"},   {15, "Stone"},    {16, "liliang"},
    {17, "minjie"},         {18, "tizhi"},        {19, "xingyun"},  {20, "jiacheng"}, {25, "GiftBag"},
    {26, "TreasureChests"}, {34, "MissionGoods"}, {36, "SuitCard"}, {40, "Crystal"},  {42, "Energy"},
};

// Test servers start a fresh session at each request.
std::string page(const char* path) {
    std::string address = Constants::IpAddress() + path;
    // The query begins here, so whatever is added to a local address must go on with an ampersand,
    // not with a second question mark.
    if (Constants::isLocal()) address += "?clearsession=1&sid=" + std::to_string(Constants::sid());
    return address;
}

// A page that may lie anywhere; by default under the web root.
std::string outerPage(const char* name, int edition, const char* path) {
    const Settings& settings = Settings::instance();
    // The edition's number ends the setting's name: fanPage(2) reads fanPage2, with fans/ under
    // the web root as the default.
    return settings.text(name + std::to_string(edition), settings.web + path);
}

struct FirstLesson {
    bool begun = false;
};

}  // namespace

int Constants::lanVersion() {
    const int edition = Settings::instance().edition;
    // ofEdition() indexes its list with this number less one, so the check keeps the index between
    // 0 and 2.
    if (edition < 1 || edition > editions) throw std::out_of_range("there is no edition " + std::to_string(edition));
    return edition;
}
bool Constants::debug() { return Settings::instance().debug; }
bool Constants::isLocal() { return Settings::instance().local; }
int Constants::mgid() { return Settings::instance().group; }
bool Constants::isPC() { return NativeApp::instance().isDesktop(); }

bool Constants::isFresh() { return Client::of<FirstLesson>().begun; }
void Constants::setFresh(bool fresh) { Client::of<FirstLesson>().begun = fresh; }

int Constants::sid() { return edition().sid; }
std::string Constants::SiteVersion() { return edition().version; }
std::string Constants::folder() { return edition().folder; }

std::string Constants::IpAddress() { return Settings::instance().web + "solvanemobile/"; }
std::string Constants::WebGateway() { return page("api/flashapi.php"); }
std::string Constants::DeviceLoginURL() { return page("mobile/devicelogin.php"); }
std::string Constants::TestLoginURL() { return page("mobile/testlogin.php"); }
std::string Constants::QQLoginURL() { return IpAddress() + "mobile/txlogin.php"; }
std::string Constants::ResUrl() { return IpAddress() + (isLocal() ? "version/" : "publish/") + folder() + "/"; }
std::string Constants::MapUrl() { return ResUrl() + MapSavePathName; }

std::string Constants::ActivityWebURL() {
    const bool third = lanVersion() == 3;
    // Editions 1 and 2 share the setting activityPage2. The empty api parameter comes last because
    // the JSON text is put straight behind it.
    return outerPage("activityPage", third ? 3 : 2, "operating/web/index.php") + "?m=activities" +
           (third ? "&appid=9201" : "") + "&api=";
}
std::string Constants::PaymentInfoUrl() {
    if (lanVersion() != 3) return "";
    return IpAddress() + "mobile/get_products.php?sid=" + std::to_string(sid());
}
std::string Constants::fanPage(int edition) { return outerPage("fanPage", edition, "fans/"); }
std::string Constants::storePage() {
    const bool ios = NativeApp::instance().isIos();
    // Edition 1 has no page on any device and edition 3 none on iOS, so only edition 2 reaches the
    // iOS choices below. Otherwise a device that isn't iOS, even a desktop, gets the Android page.
    if (lanVersion() == 1 || (ios && lanVersion() == 3)) return "";
    return outerPage(ios ? "storeIos" : "storeAndroid", lanVersion(), ios ? "store/ios/" : "store/android/");
}
std::string Constants::supportMail() { return Settings::instance().text("supportMail", "support@solvane.example"); }

Constants::Channel Constants::getChannelApp() {
    const std::string version = SiteVersion();
    for (const ChannelRow& row : channels) {
        if (version != row.version) continue;
        Channel channel{row.id, row.appid, ""};
        // Editions 1 and 2 both carry this version, so both get channel 3, or 2 on a tablet; their
        // appid is 0 and the key stays empty.
        if (version == "91I-IOS" && NativeApp::instance().isTablet()) channel.id = 2;
        if (row.appid) channel.key = Settings::instance().text("channelKey" + version);
        return channel;
    }
    return {};
}

std::string_view Constants::getGoodsNameById(int category) {
    for (const Word& row : words) {
        if (row.category == category) return row.word;
    }
    return "";
}

const std::vector<std::string>& Constants::SkelotonDataNameArr() {
    static const std::vector<std::string> names = {
        "hats",   "prop",  "charcher_boy",     "charcher_girl", "dragon",      "worm",     "spider",      "zhunhuang",
        "sprite", "Leien", "LeienSkillEffect", "hallAni",       "weddingOpen", "firework", "scorpionKind"};
    return names;
}

std::string Constants::makeName(int sex) {
    const bool boy = sex == 0;
    auto draw = [](const char* list) {
        const auto parts = split(list, "|");
        return parts[MathHelper::randomWithinRange(0, static_cast<int>(parts.size()) - 1)];
    };
    const char* given = boy ? "德|倾|乐|牛|端|成|海|天|窝|栝|明|州|金|琵|苳|炎|融"
                            : "瑶|丽|香|娇|花|梅|棠|燕|艳|娜|伦斯|美思|晨|妮|秀|美思|妃";
    // At most two given parts follow the family name. Some girls' parts have two characters, so
    // the bar separates entries, not single characters.
    const int parts = 1 + MathHelper::randomWithinRange(0, 1);
    std::string name = draw(boy ? "姜|戚|谢|皱|喻|珀|水|云|毕|米|贝|童|娄|危|沈|路|幕"
                                : "李|米|丁|丘|甘|彦|闫|萧|董|武|姬|冉|劳|冯|崔|程|姚");
    for (int i = 0; i < parts; ++i) name += draw(given);
    return name;
}

}  // namespace solvane
