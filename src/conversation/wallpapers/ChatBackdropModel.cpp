#include "ChatBackdropModel.h"

#include "OwnBackground.h"
#include "PictureReader.h"
#include "PictureThreads.h"

struct ChatBackdropModel::Photo {
    QByteArray file;
    QImage picture;

    /// Views of the same photo share it, also when another chat is opened.
    static std::vector<std::weak_ptr<const Photo>>& inUse() {
        static std::vector<std::weak_ptr<const Photo>> photos;
        return photos;
    }
};

ChatBackdropModel::ChatBackdropModel() {
    const auto wallpaper = [this] {
        return conversation.value() ? conversation->get<OwnBackground>().shown() : ChatWallpaper();
    };
    color.setBinding([wallpaper] {
        const auto tint = wallpaper().tint;
        return tint ? WallpaperTint::vivid(WallpaperTint::color(*tint), 1.5) : QColor();
    });
    picture = QVariant::fromValue(QImage());
    photo.setBinding([wallpaper] { return wallpaper().photo; });
    hasPhoto.setBinding([this] { return !photo.value().isEmpty(); });
    photo.onChange(this, &ChatBackdropModel::readPhoto);
}

ChatBackdropModel::~ChatBackdropModel() = default;

void ChatBackdropModel::readPhoto() {
    reading.reset();
    auto& photos = Photo::inUse();
    std::erase_if(photos, [](const auto& known) { return known.expired(); });
    const auto file = photo.value();
    const auto known = std::ranges::find_if(
        photos, [&](const auto& known) { return known.lock()->file.constData() == file.constData(); });
    shown = known == photos.end() ? nullptr : known->lock();
    picture = QVariant::fromValue(shown ? shown->picture : QImage());
    if (shown || file.isEmpty())
        return;
    reading = scope.start([this, file]() -> Task<> {
        const auto read = co_await onPictureThread([file] { return PictureReader(file).read(); });
        shown = std::make_shared<const Photo>(file, read);
        Photo::inUse().push_back(shown);
        picture = read;
    });
}

#include "moc_ChatBackdropModel.cpp"
