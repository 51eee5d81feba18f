/*
 * Tells a player how much of the allowed time is used up, and lets them send a name and an
 * identity number to the gateway. The reminder is one object that goes on and off the stage; its
 * button opens the form, which keeps a reference to it. The gateway's reply decides what follows:
 * an adult gets the flag in the player's data and both dialogs go, a minor beyond the limit is
 * logged out.
 */
#include "game/ui/playtime.h"

#include <nlohmann/json.hpp>

#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/systime.h"
#include "platform/base/calendar.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"

namespace solvane {

namespace {
constexpr int adultAge = 18;
constexpr int limitMinutes = 300;
constexpr Colour red = 0xFF0000;

}  // namespace

// "2001-05-17" is split at the dashes, and its first piece gives 2001.
int birthYear(const Value& info) { return toInt(split(asText(member(info, "birthday")), "-").front()); }

// By the server's clock, not the device's. Someone born in 2006 is of age from the first day of
// 2024, whatever the birthday.
bool isOfAge(int born) { return localTime(static_cast<std::int64_t>(SysTime::serverTime())).year - born >= adultAge; }

// ---- AntiAddictionTip

AntiAddictionTip::AntiAddictionTip() : PopUp("anitAddictionTip", {.pivot = {387, 241}}) {
    addPicture("bg3", "bg")->setTouchable(false);
    addPicture("chenmi", "title");
    addText("tip1", 400, 35, LangManager::t("antiAddiction3"), 28);
    beginning_ = addText("txt2", 185, 35, LangManager::t("antiAddiction4"), 28);
    ending_ = addText("txt3", 246, 35, "", 28);
    hours_ = addText("txtHour", 200, 35, "", 28, red);
    minutesLeft_ = addText("txtMin", 110, 35, "", 28, red);
    // The form gets a reference to this reminder, so that it can take it down after a proof.
    prove_ = addButton("but1", "but2", "btnCertificate", this,
                       [this] { make<AntiAddictionDlg>(Ref<AntiAddictionTip>(this))->open(); });
    close_ = addButton("but5", "but6", "btnClose", this, &AntiAddictionTip::onClose);
}

// At 285 minutes 15 are left, and the sentence is made of "4:45" and "15"; at 300 it has "5"
// alone, without the minutes.
void AntiAddictionTip::remind(int minutes) {
    const bool over = minutes >= limitMinutes;
    const int left = limitMinutes - minutes;
    // Below the limit just these exact values count: a call with 291 changes nothing. From 300 on,
    // each call goes through.
    if (!over && left != 15 && left != 10 && left != 5) return;
    hours_->setText((over ? "5" : "4:" + std::to_string(60 - left)) + LangManager::t("tipHour"));
    minutesLeft_->setText(std::to_string(left) + LangManager::t("tipMin"));
    minutesLeft_->setVisible(!over);
    ending_->setText(LangManager::t(over ? "antiAddiction6" : "antiAddiction5"));
    close_->setEnabled(!over);
    close_->setVisible(!over);
    // Comes after the texts and visibilities, since it measures the pieces that are to be seen.
    placeInMiddle();
    // A reminder that is already up just gets its new words.
    if (!parent()) putOnStage();
}

// The pieces of the sentence, one after the other, and the buttons that are left.
void AntiAddictionTip::placeInMiddle() {
    constexpr double gap = 4;
    const Rect title = placeOf("tip1");
    const double middle = title.x + title.width / 2;
    // Starts one gap short, because n pieces have n - 1 gaps between them: widths of 100, 50 and
    // 80 give -4 + 104 + 54 + 84 = 238.
    double length = -gap;
    for (const TextBox* piece : {beginning_, hours_, minutesLeft_, ending_})
        length += piece->visible() ? piece->textBounds().width + gap : 0;
    double x = middle - length / 2;
    for (TextBox* piece : {beginning_, hours_, minutesLeft_, ending_}) {
        const Rect letters = piece->textBounds();
        // The letters needn't begin at the left edge of their box, so the box is moved back by
        // that offset. A hidden piece takes no room.
        piece->setX(x - letters.x);
        if (piece->visible()) x += letters.width + gap;
    }
    // Beside the close button it has its own place; alone it goes to the middle of the title.
    prove_->setX(close_->visible() ? placeOf("btnCertificate").x : middle - prove_->width() / 2);
}

// Not close(), which would dispose of the dialog: remind() puts the same object up again.
void AntiAddictionTip::onClose() { takeOffStage(); }

// ---- AntiAddictionDlg

AntiAddictionDlg::AntiAddictionDlg(Ref<AntiAddictionTip> reminder)
    : PopUp("aniAddiction", {.mask = false, .pivot = {496, 384}}), reminder_(std::move(reminder)) {
    // These three take their places from the "missionDlg" group, not from the dialog's own, so
    // they are added without a place first.
    for (auto [picture, place] : {std::pair{"bb_bg", "bg1"}, {"55", "topbar"}, {"bb46", "bottomBar"}}) {
        Assets::positionDisplay(*addPicture(picture), "missionDlg", place);
    }
    Picture* title = addPicture("chenmi2", "title");
    title->setX(title->x() + 30);
    addPicture("text", "text");
    Button* close = addButton("close", "close1", "btnClose", this, &PopUp::close);
    close->setX(close->x() + 67);
    addButton("but3", "but4", "btnCommit", this, &AntiAddictionDlg::commit);
    addText("txt2", 800, 35, LangManager::t("antiAddiction2"), 24)->setBold(true);
    for (auto [place, key] : {std::pair{"txt3", "id"}, {"txt4", "name"}}) {
        TextBox* label = addText(place, 170, 30, LangManager::t(key), 30);
        label->setBold(true);
        label->setAlign(HAlign::right);
    }
    // Lays a text field over its frame, with the size and position of a place in the dialog's
    // group. The frame takes no touches.
    auto input = [this](std::string_view frame, std::string_view place) {
        addPicture("bg2", frame)->setTouchable(false);
        const Rect box = placeOf(place);
        auto* made = add(make<TextInput>(box.width, box.height));
        made->setPosition(box.x, box.y);
        made->box().setColour(0xFFFFFF);
        made->box().setSize(28);
        return made;
    };
    number_ = input("inputBg1", "txt5");
    name_ = input("inputBg2", "txt6");
    number_->name = "identityNumber";
    name_->name = "identityName";
    error_ = addText("errorTxt", 300, 30, "", 20, red);
    error_->setBold(true);
    error_->setAlign(HAlign::left);
    error_->setVisible(false);
}

void AntiAddictionDlg::showError(std::string_view key) {
    error_->setText(LangManager::t(key));
    error_->setVisible(true);
}

// Checks here what needs no server: a number must be there, and the name must have 2 to 5
// characters, counted as characters and not as bytes. The number's form isn't looked at.
void AntiAddictionDlg::commit() {
    const int characters = countCharacters(name_->text());
    if (number_->text().empty()) return showError("idError");
    if (characters < 2 || characters > 5) return showError("nameError");
    error_->setVisible(false);
    // The first callback takes the reply, the second shows the general error when the question
    // fails.
    GatewayQuestions::instance().checkIdentity(
        name_->text(), number_->text(),
        {{this, &AntiAddictionDlg::answered}, {this, [this] { showError("inputError"); }}});
}

void AntiAddictionDlg::answered(const Value& reply) {
    error_->setVisible(false);
    const Value& result = member(reply, "ret");
    const int born = birthYear(member(reply, "info"));
    // A reply without "ret" becomes -1 and so ends in "inputError" below, not as a success with
    // code 0.
    const int code = result.is_null() ? -1 : asInt(result);
    if (code == 120) return showError("nameError");
    if (code == 110) return showError("idError");
    // Success needs a birth year too, since the age is worked out from it.
    if (code != 0 || born <= 0) return showError("inputError");
    if (isOfAge(born)) {
        selfData().isAdult = true;
        if (reminder_) reminder_->onClose();
        close();
    } else if (OnlineTime::instance().minutes() > limitMinutes) {
        SessionControl::instance().logout();
    }
}

}  // namespace solvane
