/*
 * Fills the tables first and the player's models after them, each step going on from the callback
 * of the one before. read() leads to readTables(), which asks for the player's record, and
 * setLoadData() takes that over. A member with an ant goes straight on to setRoleData(); for one
 * without, createRoleSignal hands over to a listener, who makes the ant and calls setRoleData()
 * with the answer. Tables that stay unreadable, or a record without a user, end in failed().
 */
#include "game/gateway/readselfdata.h"

#include "game/data/accountdata.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/data/staticdata.h"
#include "game/data/valuewire.h"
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
        const std::string why = "xml.data is missing or damaged";
        // While discard() returns true the file is read once more; false ends the retries.
        if (!ResManager::instance().discard("xml.data")) return failed(why);
        logLine(LogLevel::error, "ReadSelfData", why + "; the package's takes its place");
        return read();
    }
    // Read before the record is asked for, so the missions are there when setLoadData() runs.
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
    // Nothing of the player has been written yet, so a refused record leaves the former data as it
    // was.
    if (!member(record, "user").is_array()) return failed("[GameMember.load] has no user");
    const auto user = readValue<UserRecord>(member(record, "user"));

    PlayerDataList& players = PlayerDataList::instance();
    PlayerData& self = players.selfData();
    self.uid = user.mid;
    self.name = user.name;
    self.sex = user.sex;
    self.webSid = user.webSid;
    self.reside = user.reside;
    self.home = "";
    players.firstLogTime = user.firstLogTime;
    players.loginDays = user.loginDays;
    players.luckTimes = asInt(member(record, "luckdraw"));
    players.isHaveHome = truthy(member(record, "hashouse"));
    // Key and clock are set before the branch below, so whoever hears createRoleSignal already
    // finds them.
    LoginData::instance().key = asText(member(record, "sessionkey"));
    const double now = asReal(member(record, "time"));
    players.setTime(static_cast<std::uint32_t>(asInt(member(record, "time"))));
    SysTime::takeNow(now);

    user.hasRole != 0 ? setRoleData(record) : createRoleSignal.dispatch();
}

void ReadSelfData::setRoleData(const Value& data) {
    const auto role = readValue<RoleRecord>(member(data, "role"));
    PlayerData& self = selfData();
    self.setExp(0);  // whoever played before: nobody rises now
    self.addOtherInfo(role);
    // Must follow addOtherInfo(): filtered earlier, it would be the former name that is cleaned.
    self.babyName = DirtyWordFilter::getInstance().runFilter(self.babyName);
    // A role without freshpack counts as 0, so the first lesson still waits.
    self.isfreshpack = role.freshpack.value_or(0);
    AccountData::instance().updateAccount(member(data, "account"));
    // Told last, when role and account are both in place for the listeners.
    readCompleteSignal.dispatch(self.isfreshpack);
}

}  // namespace solvane
