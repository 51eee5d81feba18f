/*
 * Runs three pop-ups that each fill their layout, talk to the server through request_ and close
 * themselves when a change has gone through. Handing over the chair takes one ticked vice chairman
 * and a confirmation; the log is fetched once, sorted and listed; the demands on applicants are
 * edited in two fields that follow the union's record until the player types. The two that change
 * something also compare the record in their cleared step, to tell whether the change has taken
 * effect after all.
 */
#include "game/union/office/officepopups.h"

#include <nlohmann/json.hpp>

#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/systime.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "game/union/common/typednumber.h"
#include "game/union/unionbooks.h"
#include "platform/kit/textinput.h"

namespace solvane {

// ---- handing over the chair

UnionManagerStepDownDlg::UnionManagerStepDownDlg(std::vector<TickList::Entry> viceChairmen, Callback<> handedOver)
    : UnionManagerLittleBaseDlg("unionManagerFireLayout"),
      viceChairmen_(std::move(viceChairmen)),
      handedOver_(std::move(handedOver)) {}

void UnionManagerStepDownDlg::fill() {
    choice_.build(*this, TickList::Choice::one);
    choice_.show(viceChairmen_);
    onTap("btnS_unionManagerSubmitBtn", this, &UnionManagerStepDownDlg::submit);
}

void UnionManagerStepDownDlg::submit() {
    if (choice_.selection().empty()) return TextTip::instance().showByLang("appointVicechairman");
    const std::uint32_t uid = choice_.selection().front();
    // The uid is copied into the question, so a tick changed while it is open can't alter who gets
    // the chair.
    Notifier::instance().question(LangManager::t("stepDownSure", {choice_.nameOf(uid)}),
                                  {this, [this, uid] { handOver(uid); }});
}

void UnionManagerStepDownDlg::handOver(std::uint32_t uid) {
    auto done = [this] {
        onclose();
        TextTip::instance().showByLang("stepDownChairman");
        handedOver_();
    };
    // Judges by the record: if the player is no longer chairman, the handover counts as done.
    // Otherwise the pop-up stays open for another try.
    auto cleared = [done] {
        if (myUnion().position != UnionPosition::chairman) done();
    };
    request_.perform({.done = {this, done}, .cleared = {this, cleared}}, &GameTable::manageUnionMember, uid,
                     GameTable::handOver);
}

// ---- the event log

namespace {

struct LoggedEvent {
    std::string econtent;
    int etime = 0;
};

class UnionManagerDetailItemRender : public UnionRow<LoggedEvent> {
  public:
    UnionManagerDetailItemRender() : UnionRow("UnionOffice", "unionManagerDetailItemLayout") {}

  private:
    void show(const LoggedEvent& event) override {
        setText("titleTF", oneLine(event.econtent));
        setText("dateTF", AnalysisPHPTimeData::getDataString("-", event.etime));
    }
};

// By exchanging, which also settles the order of events of the same second.
void sortNewestFirst(std::vector<LoggedEvent>& events) {
    for (auto place = events.begin(); place != events.end(); ++place) {
        for (auto later = place + 1; later != events.end(); ++later) {
            // Only a strictly later time swaps, yet equal ones can still change places: times 1,
            // 1, 2 become 2, 1, 1 by swapping the first with the third, which leaves the two
            // events of time 1 in reverse order. A stable sort would show them differently.
            if (later->etime > place->etime) std::iter_swap(place, later);
        }
    }
}

}  // namespace

void UnionManagerDetailDlg::fill() {
    list_ = PlacedList::at<UnionManagerDetailItemRender>("listPos", content(), ListLayout::column(4));
    request_.ask({.done = {this, &UnionManagerDetailDlg::onEvents}, .refusals = {{100, "contributeDetailTips"}}},
                 &GameTable::unionThingsNote);
}

void UnionManagerDetailDlg::onEvents(const Value& reply) {
    std::vector<LoggedEvent> events;
    for (const Value& row : rowsIn(member(reply, "list"))) {
        events.push_back({asText(member(row, "econtent")), asInt(member(row, "etime"))});
    }
    // An empty log gets a tip, and the empty list is still shown below.
    if (events.empty()) TextTip::instance().showByLang("noSeeContributeDetail");
    sortNewestFirst(events);
    list_->show(events);
}

// ---- requirements

static void renew(TextInput& input, std::string& shown, int demand) {
    // With "10" shown and a new demand of 12, an untouched field turns to "12". If the player has
    // typed "15", both the field and the remembered "10" stay as they are.
    if (input.text() != shown) return;  // it has been typed
    shown = std::to_string(demand);
    input.setText(shown);
}

void UnionManagerApplyInfoDlg::fill() {
    level_ = &inputFor("reqlevelTF");
    power_ = &inputFor("reqcapTF");
    showDemands();
    // Records that arrive while the pop-up is open reach the fields too, though not those the
    // player has changed.
    UnionManager::getInstance().refreshed.add(this, &UnionManagerApplyInfoDlg::showDemands);
    onTap("submitBtn", this, &UnionManagerApplyInfoDlg::submit);
}

void UnionManagerApplyInfoDlg::showDemands() {
    renew(*level_, shownLevel_, myUnion().reqlevel);
    renew(*power_, shownPower_, myUnion().reqcap);
}

void UnionManagerApplyInfoDlg::submit() {
    TextTip& tip = TextTip::instance();
    const int level = typedNumber(level_->text()), power = typedNumber(power_->text());
    // Only two empty fields are turned down here; a single empty one goes on to the checks below.
    if (level_->text().empty() && power_->text().empty()) return tip.showByLang("writeApplyRestrict");
    if (level > UnionDemands::mostLevel) return tip.showByLang("levelNotOverforty");
    if (power > UnionDemands::mostPower) return tip.showByLang("fightNotOver");
    // Nothing has changed, so the server isn't asked.
    if (level == myUnion().reqlevel && power == myUnion().reqcap) return onclose();
    auto book = [level, power](const Value&) { bookDemands(level, power); };
    auto cleared = [this, level, power] {
        // If the record doesn't hold both numbers, the pop-up stays open with what was typed.
        if (level != myUnion().reqlevel || power != myUnion().reqcap) return;
        TextTip::instance().showByLang("editOK");
        onclose();
    };
    request_.perform({.book = book, .done = {this, &UnionManagerApplyInfoDlg::onclose}, .cleared = {this, cleared}},
                     &GameTable::editUnionlimit, level_->text(), power_->text());
}

}  // namespace solvane
