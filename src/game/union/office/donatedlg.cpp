#include "game/union/office/donatedlg.h"

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/union/common/typednumber.h"
#include "platform/kit/textinput.h"

namespace solvane {

namespace {
void announce() { UnionManager::getInstance().dispatch(UnionEvent::UNION_DATA_REFRESH); }
}  // namespace

void UnionManagerDonateDlg::fill() {
    exchangeBox_ = UnionManagerCheckBox::at(*this, "exchangePos");
    donateBox_ = UnionManagerCheckBox::at(*this, "donatePos");
    exchangeBox_->on(UnionManagerCheckBox::SELECT).add(this, [this] { choose(KESTU_TO_SELF); });
    donateBox_->on(UnionManagerCheckBox::SELECT).add(this, [this] { choose(SELF_TO_UNION); });
    amount_ = &inputFor("numTF", "0");
    amount_->allowed = "0-9";
    amount_->on(TextInput::focusOut).add(this, &UnionManagerDonateDlg::amountTyped);
    onTap("btnS_unionManagerAllBtn", this, [this] { preview(balance()); });
    onTap("btnS_unionManagerSubmitBtn", this, &UnionManagerDonateDlg::submit);
    choose(KESTU_TO_SELF);
}

void UnionManagerDonateDlg::choose(GameTable::Gift kind) {
    kind_ = kind;
    const bool toSelf = kind == KESTU_TO_SELF;
    exchangeBox_->setSelect(toSelf);
    donateBox_->setSelect(!toSelf);
    amount_->setText("");
    setText("nameTxt0", LangManager::t(toSelf ? "unionDonateTip2" : "unionDonateTip0") + ": ");
    setText("nameTxt1", LangManager::t(toSelf ? "unionDonateTip0" : "unionDonateTip1") + ": ");
    showBalances();
}

std::int64_t UnionManagerDonateDlg::balance() const {
    return kind_ == KESTU_TO_SELF ? AccountData::instance().kestuCoin() : myContribution();
}

void UnionManagerDonateDlg::showBalances() {
    setNumber("personTF", kind_ == KESTU_TO_SELF ? 0 : myContribution());
    setNumber("unionTF", kind_ == KESTU_TO_SELF ? myContribution() : myUnion().cdevote);
}

void UnionManagerDonateDlg::preview(std::int64_t amount) {
    const bool toSelf = kind_ == KESTU_TO_SELF;
    amount_->setText(std::to_string(amount));
    setNumber("personTF", toSelf ? amount : myContribution() - amount);
    setText("unionTF", std::to_string(toSelf ? myContribution() : myUnion().cdevote) + "+" + std::to_string(amount));
}

void UnionManagerDonateDlg::amountTyped() {
    constexpr std::size_t mostDigits = 8;
    const std::string& typed = amount_->text();
    preview(typed.size() > mostDigits ? balance() : std::min<std::int64_t>(typedNumber(typed), balance()));
}

void UnionManagerDonateDlg::submit() {
    request_.send({.done = {this, [this, kind = kind_](const Value& reply) { donated(kind, reply); }},
                   .otherwise = {0, "yourContributorLess"},
                   .failed = {this, announce}},
                  &GameTable::endowUnion, typedNumber(amount_->text()), kind_);
}

// The paid coins follow with the next round of asking for them.
void UnionManagerDonateDlg::donated(GameTable::Gift kind, const Value& reply) {
    const int fund = asInt(member(member(reply, "cinfo"), "cdevote"));
    const int own = asInt(member(member(reply, "minfo"), "mdevote"));
    if (kind == SELF_TO_UNION || fund > myUnion().cdevote || own > myContribution()) {
        TextTip::instance().showByLang("endowOK");
    }
    myUnion().cdevote = fund;
    selfData().mdevote = own;
    amount_->setText("0");
    showBalances();
    announce();
}

}  // namespace solvane
