/*
 * Shows the sign-in cycle as a grid of days and signs the one that is due. showRecord copies the
 * player's record into record_ and turns its rewards into cells, at the start and again on either
 * of the player's two sign signals. A tap that passes the checks goes to SignRecord::sign, and
 * success opens the prize dialog.
 */
#include "game/progress/signin/newsignindlg.h"

#include "game/data/playerdatalist.h"
#include "game/progress/signin/signviews.h"
#include "game/ui/texttip.h"

namespace solvane {

void NewSignInDlg::init() {
    constexpr int month = 30;
    vipLevel_ = selfData().vipLevel;
    days_ = PlacedList::at<SignInDayItemRender>("pos_list", content(), ListLayout::tiledRows(5, 5, 5));
    days_->onPick(this, &NewSignInDlg::onDayTapped);
    showRecord();
    if (record_.signedDays() >= month) setText("txt_dayNum", "0");
    for (Signal<>* changed : {&selfData().signedSiganal, &selfData().unsignedSignal})
        changed->add(this, &NewSignInDlg::showRecord);
    if (record_.isFull() && !record_.isSigned) SignRecord::reset();  // that has failed on the day of the last signing
    if (record_.rewards.empty()) SignRecord::fetch();                // it was refused at the start
}

void NewSignInDlg::showRecord() {
    record_ = SignRecord::own();
    setText("txt_dayNum", std::to_string(record_.signedDays()));
    std::vector<SignDay> days;
    for (const DayReward& reward : record_.rewards) {
        SignDay day{reward, SignDay::waiting, vipLevel_};
        // Reward days count from 1, canSignDay from 0: marks "1100" give 2, so day 3 is due. When
        // no day can be signed it gives −1, which a reward numbered 0 would match without the
        // first test.
        if (reward.days > 0 && reward.days - 1 == record_.canSignDay()) day.state = SignDay::due;
        if (record_.markOf(reward.days - 1) != '0') day.state = SignDay::signedAlready;
        days.push_back(day);
    }
    days_->refresh(days);
}

void NewSignInDlg::onDayTapped(const SignDay& day) {
    if (record_.markOf(day.reward.days - 1) == '1' || request_.running()) return;
    if (record_.isSigned) return TextTip::instance().showByLang("hasSigned");
    if (day.state != SignDay::due) return;
    auto answered = [this, day](bool done) {
        if (done) onSigned(day.reward);
    };
    SignRecord::sign(day.reward, request_.begin<bool>({this, answered}));
}

void NewSignInDlg::onSigned(const DayReward& reward) {
    add(make<RewardsDlg>(reward, vipLevel_));
    // sign stores the new marks before it reports success, so after the last day of the cycle the
    // next one is asked for.
    if (record_.isFull()) SignRecord::reset();
}

}  // namespace solvane
