// The list of the features. A name is that of its part of the saved world, and stays.
#include "feature.h"
#include "features/bag.h"
#include "features/bossfights.h"
#include "features/chat.h"
#include "features/copies.h"
#include "features/energy.h"
#include "features/exchange.h"
#include "features/forge.h"
#include "features/friends.h"
#include "features/loadout.h"
#include "features/mail.h"
#include "features/missions.h"
#include "features/pages.h"
#include "features/payments.h"
#include "features/rentals.h"
#include "features/shop.h"
#include "features/signin.h"
#include "features/teamrooms.h"
#include "features/tower.h"
#include "features/unionboss.h"
#include "features/unions.h"
#include "features/vip.h"
#include "features/weddings.h"

namespace solvane::standin {

// The order matters: Features::tell hands an event to the features from the top down, so on a tick
// the bag marks expired goods before any later feature looks at them. While this runs, get finds
// only what stands above; a constructor that asked for a feature further down would throw, which
// is why other has to wait for started().
void Features::make(Stage& stage) {
    // A new feature needs a name of its own, because keep hands the archive each feature under its
    // name.
    add<BagRules>("bag", stage);
    add<ShopRules>("shop", stage);
    add<ForgeRules>("forge", stage);
    add<LoadoutRules>("loadout", stage);
    add<EnergyRules>("energy", stage);
    add<CopyRules>("copies", stage);
    add<TeamRoomRules>("teamrooms", stage);
    add<BossFightRules>("bossfights", stage);
    add<TowerRules>("tower", stage);
    add<PaymentRules>("payments", stage);
    add<VipRules>("vip", stage);
    add<MissionRules>("missions", stage);
    add<SignInRules>("signin", stage);
    add<ExchangeRules>("exchange", stage);
    add<PageRules>("pages", stage);
    add<UnionRules>("unions", stage);
    add<RentalRules>("rentals", stage);
    add<UnionBossRules>("unionboss", stage);
    add<FriendRules>("friends", stage);
    add<ChatRules>("chat", stage);
    add<MailRules>("mail", stage);
    add<WeddingRules>("weddings", stage);
}

}  // namespace solvane::standin
