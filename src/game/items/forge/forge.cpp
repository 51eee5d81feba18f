/*
 * Builds the forge once its atlases are loaded and switches between the choice and four pages that
 * all exist from the start. showPage is the one place that changes page_, and it sets entries,
 * title and balances to match. The pages report back through signals: busy locks the screen,
 * strengthened moves the guide on.
 */
#include "game/items/forge/forge.h"

#include "game/gateway/recharge.h"
#include "game/items/forge/forgeviews.h"
#include "game/items/forge/strengthpage.h"
#include "game/items/forge/transferpage.h"
#include "game/shell/lang.h"
#include "game/ui/dimming.h"
#include "game/ui/guidehooks.h"
#include "game/ui/soundmanager.h"
#include "platform/display/display.h"

namespace solvane {

namespace {

// Same order as pages_ and as Page from STRENTH on. Entry 2 opens STRENTH + 2, which is SYNTHESIS;
// a change in one place needs the others too.
constexpr const char* entries[] = {"qiangHuaBtn", "transformBtn", "synthesisBtn", "additionBtn"};

class AccountBar : public Group, public Parts {
  public:
    AccountBar() : Parts(make<Group>()) {
        LayoutUitl("forge").buildLayout("accountInfo", *add(&content()));
        followBalances(*this, "gold", "kestu");
        onTap("rechargeBtn", this, [] { openRecharge(); });
    }
};

}  // namespace

void Forge::initialize() {
    SoundManager::instance().keepBgSound();
    files_.loadForScreen({.atlases = {"FORGE/forge", "FORGE/synthesisView"}}, {this, &Forge::build});
}

void Forge::build() {
    LayoutUitl("forge").buildLayout("forgeRoom", content());
    account_ = make<AccountBar>();
    content().add(account_);
    addPages();
    onTap("exitBtn", this, &Forge::leave);
    onTap("backBtn", this, [this] {
        if (page_ == SELECT) return leave();
        showPage(SELECT);
        Display::forgetTap();  // the next one leaves
    });
    stepAsideForDialogs(content(), {"backBtn", "ribbon", "title", "exitBtn"});
    showPage(SELECT);
    // The exchange puts "mission" back whatever was there, so one request for the forge starts the
    // guide only once.
    if (std::exchange(_guideOptionsData().pos, "mission") == "forge") beginGuide();
    guideProcess();
}

void Forge::addPages() {
    strength_ = content().add(make<StrengthPage>());
    pages_ = {strength_, content().add(make<TransferPage>()), content().add(make<ForgeSynthesisView>()),
              content().add(make<ForgeAdditionView>())};
    for (std::size_t i = 0; i < pages_.size(); ++i) {
        // A busy page blocks the whole screen, back and exit included, until it reports false.
        pages_[i]->busy.add(this, [this](bool busy) { content().setTouchable(!busy); });
        onTap(entries[i], this, [this, page = static_cast<Page>(STRENTH + i)] {
            // The guide leads through strengthening, so this one entry does not open while it
            // runs.
            if (page != TRANSFOR || !strength_->inGuide) showPage(page);
        });
    }
}

void Forge::showPage(Page page) {
    page_ = page;
    for (const char* entry : entries) showPart(entry, page == SELECT);
    for (ForgePage* each : pages_) each->setVisible(false);
    // SELECT has no page of its own, hence the shift by one: ADDITION is 4 and opens pages_[3].
    if (page != SELECT) pages_[page - STRENTH]->open();
    std::vector<std::string> titles = LangManager::ta("forgeTitles");
    // One title for SELECT and one a page. A language with fewer gets empty titles rather than a
    // read past the end.
    titles.resize(pages_.size() + 1);
    setText("title", titles[page]);
    const Rect place = boxOf(part(page == SELECT ? "accountInMiddle" : "accountUnderList"));
    account_->setPosition(place.x, place.y);
    account_->jump();
}

// ---- the guide

void Forge::beginGuide() {
    strength_->inGuide = true;
    setGrey(part("backBtn"));
    setGrey(content().findDeep("rechargeBtn"));
    if (Node* entry = part(entries[0])) HallGuide::instance().guide(*entry, LangManager::t("guide10"));
    // The exit is pointed out only after an item has been strengthened.
    strength_->strengthened.add(this, [this] {
        if (Node* exit = part("exitBtn")) HallGuide::instance().guide(*exit);
    });
}

void Forge::guideProcess(std::string_view) {
    HallGuide& guide = HallGuide::instance();
    // strength_ is null until build() has run, and a call before that does nothing.
    if (!strength_ || guide.getMissionFlag() != MissionKind::forgeMission) return;
    guide.announce({{part(entries[0]), 20}, {&strength_->list(), 30}});
}

}  // namespace solvane
