/*
 * Moves an amount one step along the chain from kestuCoin to the player's contribution to the
 * union's fund. The two boxes set kind_, which decides the balance to draw from, the labels and
 * the figures. Typing or the button for all leads to preview(), which shows the result before
 * anything is sent, and submit() sends what then stands in the input. Changes from elsewhere come
 * in through refreshed.
 */
#include "game/union/office/donatedlg.h"

#include "game/data/accountdata.h"
#include "game/shell/lang.h"
#include "game/union/common/typednumber.h"
#include "game/union/unionbooks.h"
#include "platform/kit/textinput.h"

namespace solvane {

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
    UnionManager::getInstance().refreshed.add(this, &UnionManagerDonateDlg::showFigures);
    choose(KESTU_TO_SELF);
}

// kind_ is set first, because showBalances() reads it. The typed amount is dropped, as it was
// measured against the other balance.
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

// With a contribution of 40 and an amount of 10, an exchange shows 10 and "40+10"; a donation into
// a fund of 500 shows 30 and "500+10".
void UnionManagerDonateDlg::preview(std::int64_t amount) {
    const bool toSelf = kind_ == KESTU_TO_SELF;
    amount_->setText(std::to_string(amount));
    setNumber("personTF", toSelf ? amount : myContribution() - amount);
    setText("unionTF", std::to_string(toSelf ? myContribution() : myUnion().cdevote) + "+" + std::to_string(amount));
}

// What is typed stays, with its preview.
void UnionManagerDonateDlg::showFigures() {
    // Rewriting the field now would disturb the player's typing.
    if (amount_->focused()) return;  // the end of typing shows them
    // An amount is put through amountTyped() again, because the balance may have shrunk below it.
    typedNumber(amount_->text()) == 0 ? showBalances() : amountTyped();
}

void UnionManagerDonateDlg::clear(const std::string& amount) {
    amount_->setText(amount);
    showBalances();
}

void UnionManagerDonateDlg::amountTyped() {
    // Longer input isn't read as a number but taken as the whole balance. Up to eight digits are
    // cut to the balance: of 300, "500" becomes 300 and "120" stays.
    constexpr std::size_t mostDigits = 8;
    const std::string& typed = amount_->text();
    preview(typed.size() > mostDigits ? balance() : std::min<std::int64_t>(typedNumber(typed), balance()));
}

void UnionManagerDonateDlg::submit() {
    // The kind is copied, because the player may switch boxes, or close the dialog, before the
    // answer.
    request_.perform({.book = [kind = kind_](const Value& reply) { bookDonation(kind, reply); },
                      .done = {this, [this] { clear("0"); }},
                      .otherwise = {0, "yourContributorLess"},
                      .failed = {this, [] { UnionManager::getInstance().refreshed.dispatch(); }},
                      .cleared = {this, [this] { clear(""); }}},
                     &GameTable::endowUnion, typedNumber(amount_->text()), kind_);
}

}  // namespace solvane
