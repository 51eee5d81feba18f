/*
 * Builds the backdrop shown before the game's display: a picture, a dark band and a line of text,
 * each sized from the stage. The constructor returns before the picture is there; a worker decodes
 * the file and a callback then sets the texture. nativePicture() takes the same path at once, on
 * the caller's thread.
 */
#include "app/loadding.h"

#include "platform/base/log.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/files/workers.h"
#include "platform/native/form.h"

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

Loadding::Loadding() {
    background_ = add(make<Picture>(nullptr));
    background_->setWidth(stageWidth);
    background_->setHeight(stageHeight);
    band_ = add(make<Quad>(stageWidth, 0.15 * stageHeight, 0x000000));
    // Centres the band: its top at 0.425 plus half its height of 0.15 gives 0.5 of the stage.
    band_->setY(0.425 * stageHeight);
    band_->setAlpha(0.5);
    // Hidden until setStateText() brings a first text.
    band_->setVisible(false);
    text_ = add(make<TextBox>(stageWidth, stageHeight, "", 25));
    followStage(*this);

    // For the moment that this takes, the splash or the game's last frame is seen.
    auto bitmap = std::make_shared<PixelBitmap>();
    Callback<> decoded(this, [this, bitmap] { background_->setTexture(textureOf(std::move(*bitmap))); });
    // Files is looked up here, before the job starts, and the job touches only the shared bitmap,
    // not this node.
    Workers::instance().run([bitmap, &files = Files::instance()] { *bitmap = readNative(files, "BgLoading"); },
                            std::move(decoded));
}

void Loadding::show() { Display::native().stage().insert(this, 0); }

void Loadding::setStateText(const std::string& text) {
    text_->setText(text);
    band_->setVisible(true);
}

}  // namespace solvane
