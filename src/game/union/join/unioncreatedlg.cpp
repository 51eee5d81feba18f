/*
 * Founds a union under a typed name, for gold or for paid coin. Both buttons lead to found(),
 * which trims the name, lets objection() check it against what is known here, and sends the
 * request only if nothing speaks against it. The server may still refuse, and its codes are turned
 * into texts.
 */
#include "game/union/join/unioncreatedlg.h"

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "game/union/unionbooks.h"
#include "platform/base/text.h"
#include "platform/kit/textinput.h"

namespace solvane {

void UnionCreateDlg::loadAssetDone() {
    // The laid-out text has to be read before the input takes its place. It serves as the prompt
    // and later tells an untouched field from a name.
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
    // Captures the kind of payment alone, as the booking may come after the dialog has closed.
    request_.perform({.book = [withPaidCoin](const Value&) { bookFounding(withPaidCoin); },
                      .refusals = {{1033, "joinUnionCon"},
                                   {100, "UnionCreateErrorCoinNotEnough"},
                                   {101, "UnionCreateErrorPayTypeIsNull"},
                                   {203, "UnionNameIsWrong"}},
                      .otherwise = {0, UnionRequest::serverWords}},
                     &GameTable::createUnion, withPaidCoin, unionName);
}

// Gives the first objection only, in the order name, level, money.
std::string UnionCreateDlg::objection(const std::string& unionName, bool withPaidCoin) const {
    const AccountData& account = AccountData::instance();
    // The prompt itself doesn't count as a name.
    if (unionName.empty() || unionName == hint_) return LangManager::t("unionNameCon");
    // Refuses a name of which the filter leaves nothing; one that is only changed by it passes
    // here.
    if (RegExpFilter::filter(unionName).text.empty()) return LangManager::t("unionCreateErrorTip2");
    if (countCharacters(unionName) > UnionFounding::longestName) {
        return LangManager::t("unionNameTooLong", {UnionFounding::longestName});
    }
    if (selfData().level() < UnionFounding::JOIN_LEVEL) return LangManager::t("joinUnionCon");
    // Only the chosen currency is checked: lacking gold doesn't hinder founding with paid coin.
    if (!withPaidCoin && account.gameGold() < UnionFounding::COIN) {
        return LangManager::replace("unionCreateErrorTip0", UnionFounding::COIN);
    }
    if (withPaidCoin && account.kestuCoin() < UnionFounding::BY_COIN) {
        return LangManager::replace("unionCreateErrorTip1", UnionFounding::BY_COIN);
    }
    return "";
}

}  // namespace solvane
