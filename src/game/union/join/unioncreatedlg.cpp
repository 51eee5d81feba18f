#include "game/union/join/unioncreatedlg.h"

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "platform/kit/textinput.h"

namespace solvane {

void UnionCreateDlg::loadAssetDone() {
    if (auto* field = part<TextBox>("unionNameTF")) hint_ = field->text();
    input_ = &inputFor("unionNameTF", hint_);
    setNumber("coinTF", UnionFounding::COIN);
    setNumber("kestuCoinTF", UnionFounding::BY_COIN);
    onTap("btnS_createByCoinBtn", this, [this] { found(false); });
    onTap("btnS_createByBYCoinBtn", this, [this] { found(true); });
}

void UnionCreateDlg::found(bool withPaidCoin) {
    const std::string unionName = Trim::trim(input_->text());
    if (const std::string why = objection(unionName, withPaidCoin); !why.empty()) return TextTip::instance().show(why);
    request_.send({.done = {this, [this, withPaidCoin] { founded(withPaidCoin); }},
                   .refusals = {{1033, "joinUnionCon"},
                                {100, "UnionCreateErrorCoinNotEnough"},
                                {101, "UnionCreateErrorPayTypeIsNull"},
                                {203, "UnionNameIsWrong"}},
                   .otherwise = {0, UnionRequest::serverWords}},
                  &GameTable::createUnion, withPaidCoin, unionName);
}

std::string UnionCreateDlg::objection(const std::string& unionName, bool withPaidCoin) const {
    const AccountData& account = AccountData::instance();
    if (unionName.empty() || unionName == hint_) return LangManager::t("unionNameCon");
    if (RegExpFilter::filter(unionName).text.empty()) return LangManager::t("unionCreateErrorTip2");
    if (selfData().level() < UnionFounding::JOIN_LEVEL) return LangManager::t("joinUnionCon");
    if (!withPaidCoin && account.gameGold() < UnionFounding::COIN) {
        return LangManager::replace("unionCreateErrorTip0", UnionFounding::COIN);
    }
    if (withPaidCoin && account.kestuCoin() < UnionFounding::BY_COIN) {
        return LangManager::replace("unionCreateErrorTip1", UnionFounding::BY_COIN);
    }
    return "";
}

void UnionCreateDlg::founded(bool withPaidCoin) {
    AccountData& account = AccountData::instance();
    TextTip::instance().showByLang("createUnionOK");
    onclose();
    if (withPaidCoin) {
        account.setKestuCoin(account.kestuCoin() - UnionFounding::BY_COIN);
    } else {
        account.setGameGold(account.gameGold() - UnionFounding::COIN);
    }
    MissionReport::instance().report(MissionReport::unionCreated);
    UnionManager::getInstance().dispatch(UnionEvent::UNION_VIEW_CHANGE);
}

}  // namespace solvane
