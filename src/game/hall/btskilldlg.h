// What the player takes into the next fight: skills and props on one page, spare weapons on the other.
//
//     auto* dialog = stage.add(make<BtSkillDlg>());
//     dialog->closeSignal.add(this, &Room::showLoadout);
#pragma once
#include "game/battlefield/loadout.h"
#include "game/hall/loadoutcells.h"
#include "game/hall/payprops.h"
#include "game/ui/buttons.h"
#include "game/ui/request.h"
#include "game/ui/rows.h"
#include "game/ui/screenfiles.h"

namespace solvane {

// Covers the stage. Props and weapons are bought, returned and packed at once; the choice of skills is kept when the
// player closes the dialog or turns the page, not when he taps beside it.
class BtSkillDlg : public UIExportSprite, public IGuideProcess {
  public:
    enum Page { skills, weapons };
    explicit BtSkillDlg(Page page = skills);
    Signal<> closeSignal;                   // not after a tap beside the dialog
    void explain(const std::string& text);  // in place of how things are taken along
    void onClose();                         // from outside: it shrinks away
    void onCloseHandle() override;
    void guideProcess(std::string_view step = {}) override;
    void dispose() override;

  private:
    void build();
    void addPlaces();
    void turnTo(Page page, bool moves = true);
    void updateSkillShow();
    void fillPlaces();  // with skills and props
    void updateWeaponShow();
    void saveData();
    BtSelectItem* freePlace() const;  // or none
    void vipLock(std::size_t first, LoadoutItem::Kind look);

    void picked(const LoadoutItem& item);
    void buy(int id);
    void add(const LoadoutItem& item);
    void pack(const Ref<GoodsData>& weapon);
    void touched(BtSelectItem& place);
    Reply<Value> weaponReply(const char* refusal);  // tells it, with the server's reason

    Page page() const { return static_cast<Page>(tabs_.chosen()); }

    Page first_;
    Choice tabs_;
    std::vector<int> skills_;
    std::vector<Ref<BtSelectItem>> places_;
    PlacedList* offers_ = nullptr;
    Request request_;
    ScreenFiles files_;
    std::string explanation_;
};

}  // namespace solvane
