#include "game/gateway/readselfdata.h"

#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/data/staticdata.h"
#include "game/gateway/hooks.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/resmanager.h"
#include "game/shell/systime.h"
#include "game/shell/textfilters.h"
#include "platform/base/log.h"
#include "platform/files/files.h"

namespace solvane {

void ReadSelfData::read() {
    // An address on the resource server means that there is no copy here: reading fails then, too.
    Files::instance().readLater(ResManager::instance().getResFile("xml.data"), {this, &ReadSelfData::readTables});
}

void ReadSelfData::readTables(const std::optional<std::string>& packed) {
    const Ref<XmlDocument> tables = packed ? ReadStaticXMLData::read(*packed) : nullptr;
    if (!tables) {
        ResManager::instance().discard("xml.data");
        return failed("xml.data is missing or damaged");
    }
    StartupData::instance().readMissions(tables->root().child("missiondefine"));
    StartupData::instance().loadGuide();
    Remoting::instance().load({this, &ReadSelfData::setLoadData});
    StartupData::instance().askUnion();
}

void ReadSelfData::failed(const std::string& why) {
    logLine(LogLevel::error, "ReadSelfData", why);
    Application::systemAlert(LangManager::t("systemTip"), LangManager::t("jsonerror"), {LangManager::t("sure")},
                             {{this, [] { SessionControl::instance().restart(); }}});
}

void ReadSelfData::setLoadData(const Value& record) {
    const Value& user = member(record, "user");
    if (!user.is_array()) return failed("[GameMember.load] has no user");

    PlayerDataList& players = PlayerDataList::instance();
    PlayerData& self = players.selfData();
    self.uid = static_cast<std::uint32_t>(asInt(entry(user, 0)));
    self.name = asText(entry(user, 1));
    self.sex = asInt(entry(user, 2));
    self.webSid = asText(entry(user, 10));
    self.reside = entry(user, 13).is_null() ? "保密" : asText(entry(user, 13));
    self.home = "";
    players.firstLogTime = asReal(entry(user, 6));
    players.loginDays = asInt(entry(user, 15));
    players.luckTimes = asInt(member(record, "luckdraw"));
    players.isHaveHome = truthy(member(record, "hashouse"));
    LoginData::instance().key = asText(member(record, "sessionkey"));
    const double now = asReal(member(record, "time"));
    players.setTime(static_cast<std::uint32_t>(asInt(member(record, "time"))));
    SysTime::takeNow(now);

    const bool hasRole = !sameValue(entry(user, 8), 0);
    if (hasRole) {
        setRoleData(record);
    } else {
        createRoleSignal.dispatch();
    }
}

void ReadSelfData::setRoleData(const Value& data) {
    const Value& role = member(data, "role");
    PlayerData& self = selfData();
    self.setExp(0);  // whoever played before: nobody rises now
    self.addOtherInfo(role);
    self.babyName = DirtyWordFilter::getInstance().runFilter(self.babyName);
    self.isfreshpack = asInt(member(role, "freshpack"));
    AccountData::instance().updateAccount(member(data, "account"));
    readCompleteSignal.dispatch(self.isfreshpack);
}

}  // namespace solvane
