#include "game/copies/tower/floorboxes.h"

#include "game/copies/tower/towervisit.h"
#include "game/monsters/monsterfactory.h"
#include "game/shell/lang.h"
#include "game/ui/tools.h"
#include "platform/display/painttexture.h"

namespace solvane {
namespace {

// A figure far below its own size. Drawn at once it would lose whole rows of its pixels and get a jagged outline, so it
// is drawn at twice the size first, and that is halved.
class Miniature : public Picture {
  public:
    Miniature(const Ref<Node>& figure, double size) : Picture(nullptr) {
        figure_->add(figure);
        const Rect extent = figure_->bounds(figure_.get());
        const double scale = size / std::max(extent.width, extent.height), room = size / 5;  // for wings that beat
        place_ = Matrix{scale, 0, 0, scale, room - scale * extent.x, room - scale * extent.y};
        canvas_ = make<PaintTexture>(scale * extent.width + 2 * room, scale * extent.height + 2 * room, 2);
        setTexture(canvas_->texture());
        fitTexture();
        onFrame().add(this, [this](double) { paint(); });
        paint();
    }
    void dispose() override {
        figure_->dispose();
        Picture::dispose();
    }

  private:
    void paint() {
        canvas_->clear();
        canvas_->draw(*figure_, place_);
    }

    Ref<Group> figure_ = make<Group>();
    Matrix place_;
    Ref<PaintTexture> canvas_;
};

}  // namespace

void FloorBoxes::show(Group& view, int floorReached) {
    constexpr int boxes = 5, next = 2;
    for (const Ref<Node>& monster : std::exchange(monsters_, {})) monster->dispose();
    for (int i = 0; i < boxes; ++i) {
        const std::string number = std::to_string(i);
        const long long floor = floorReached + 1LL + i - next;
        for (const char* kind : {"box", "sign", "boxTxt", "img_complete"}) {
            if (Node* node = view.find(kind + number)) node->setVisible(floor >= 1);
        }
        if (auto* text = view.find<TextBox>("boxTxt" + number))
            text->setText(LangManager::t("endless_txt4", {std::to_string(floor)}));
        Node* box = view.find("box" + number);
        if (box && floor >= 1 && i <= next) addMonster(view, *box, floor);
    }
}

void FloorBoxes::addMonster(Group& view, Node& box, long long floor) {
    constexpr int species[] = {1, 3, 4, 9, 10, 11, 12, 16, 17, 20};
    constexpr double share = 0.86;  // of the window
    const auto& met = TowerVisit::instance().met;
    const auto known = met.find(floor);
    const Ref<Monster> monster =
        getMonsterSpieceType(known == met.end() ? SmallCodeTools::getRandItemInArr(species) : known->second);
    if (!monster) return;
    auto picture = make<Miniature>(monster, share * box.width());
    picture->name = "monster";
    picture->setTouchable(false);
    picture->centrePivot();
    picture->setPosition(box.x() + box.width() / 2, box.y() + box.height() / 2);
    view.addAt(picture, view.indexOf(&box) + 1);
    monsters_.push_back(picture);
}

}  // namespace solvane
