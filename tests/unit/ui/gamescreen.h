// A client with the pictures and layouts of fixtures/ui loaded as its shared assets.
#pragma once
#include "game/shell/assets.h"
#include "harness/temporary.h"
#include "platform/files/files.h"
#include "unit/kit/screen.h"

namespace solvane {

class GameScreenTest : public ScreenTest {
  protected:
    GameScreenTest() {
        client_.use<Files>(std::make_unique<Files>(FileRoots{folder_.roots().storage, SOLVANE_FIXTURES}));
        AssetManager& assets = Assets::sAsset();
        assets.enqueue("package:ui");
        bool loaded = false;
        assets.load(this, [&](double share) { loaded = share == 1; });
        for (int i = 0; i < 100 && !loaded; ++i) frames(1);
        EXPECT_TRUE(loaded);
    }

  private:
    TemporaryFolder folder_;
};

}  // namespace solvane
