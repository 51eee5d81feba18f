#include "app/loadding.h"

#include "game/shell/followwindow.h"
#include "platform/base/log.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/files/workers.h"

namespace solvane {

// Safe in any thread.
static PixelBitmap readNative(const Files& files, const std::string& name) {
    const std::string place = Files::package("native/" + name + ".png");
    PixelBitmap bitmap = PixelBitmap::decode(files.read(place).value_or(""));
    if (bitmap.empty()) logLine(LogLevel::error, "Main", place + " can't be shown");
    bitmap.multiplyAlpha();
    return bitmap;
}

static Ref<Texture> textureOf(PixelBitmap bitmap) {
    return bitmap.empty() ? Texture::empty() : Texture::fromBitmap(std::move(bitmap));
}

Ref<Texture> nativePicture(const std::string& name) { return textureOf(readNative(Files::instance(), name)); }

Rect viewportRect() {
    const Viewport& viewport = Display::game().viewport();
    return {viewport.x, viewport.y, stageWidth * viewport.scale, stageHeight * viewport.scale};
}

void fillViewport(Node& node) {
    const Rect view = viewportRect();
    node.setPosition(view.x, view.y);
    node.setWidth(view.width);
    node.setHeight(view.height);
}

Loadding::Loadding()
    : picture_(Texture::empty()),
      background_(make<Picture>(picture_)),
      band_(make<Quad>(1, 1, 0x000000)),
      text_(make<TextBox>(100, 30, "", 25)) {
    band_->setAlpha(0.5);
    band_->setVisible(false);
    text_->setFit(TextBox::Fit::hug);
    add(background_);
    add(band_);
    add(text_);
    followWindow(*this, [this] { fit(); });

    // For the moment that this takes, the splash or the game's last frame is seen.
    auto bitmap = std::make_shared<PixelBitmap>();
    Callback<> decoded(this, [this, bitmap] {
        picture_ = textureOf(std::move(*bitmap));
        background_->setTexture(picture_);
        fit();
    });
    Workers::instance().run([bitmap, &files = Files::instance()] { *bitmap = readNative(files, "BgLoading"); },
                            [decoded = std::move(decoded)] { decoded(); });
}

void Loadding::fit() {
    const Rect view = viewportRect();
    fillViewport(*background_);
    band_->setPosition(view.x, view.y + view.height * 0.425);
    band_->setSize(view.width, view.height * 0.15);
    // The text has the size of the stage's texts, however large the window is.
    text_->setSize(25 * Display::game().viewport().scale);
    Rect letters = text_->ownBounds();
    text_->setPosition(view.x + std::floor((view.width - letters.width) / 2) - letters.x,
                       view.y + std::floor((view.height - letters.height) / 2) - letters.y);
}

void Loadding::show() { Display::native().stage().insert(this, 0); }

void Loadding::setStateText(const std::string& text) {
    text_->setText(text);
    band_->setVisible(true);
    fit();
}

}  // namespace solvane
