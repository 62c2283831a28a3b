#include "ChatBackgroundPickerModel.h"

#include "DefaultBackground.h"
#include "OwnBackground.h"
#include "PendingWork.h"
#include "PictureReader.h"
#include "PictureThreads.h"

#include <QMetaEnum>
#include <QScopeGuard>
#include <QStandardPaths>

ChatBackgroundPickerModel::ChatBackgroundPickerModel() {
    available.setBinding([this] { return store.value() && target(); });
    chosen.setBinding([this] {
        if (!store.value())
            return -1;
        const auto& choice = selection().choice.value();
        return choice.tint ? int(*choice.tint) : choice.isStandard() ? -1 : -2;
    });
}

QStringList ChatBackgroundPickerModel::tints() {
    const auto names = QMetaEnum::fromType<WallpaperTint::Name>();
    QStringList tints;
    for (int tint = 0; tint < names.keyCount(); ++tint)
        tints += QString::fromLatin1(names.key(tint));
    return tints;
}

std::optional<ChatBackgroundFile> ChatBackgroundPickerModel::target() const {
    return conversation.value() ? conversation->get<OwnBackground>().file.value()
                                : store->session.get<DefaultBackground>().file;
}

ChatBackground& ChatBackgroundPickerModel::selection() const {
    return conversation.value() ? conversation->get<OwnBackground>().background
                                : store->session.get<DefaultBackground>().background;
}

void ChatBackgroundPickerModel::save(const ChatWallpaper& wallpaper) {
    const auto file = target();
    if (!store->session.token() || !file)
        return;
    try {
        selection().save(wallpaper, *file);
        failed = false;
    } catch (const std::exception&) {
        failed = true;
    }
}

void ChatBackgroundPickerModel::chooseTint(int tint) {
    save(tint < 0 ? ChatWallpaper() : ChatWallpaper{.tint = WallpaperTint::Name(tint)});
}

void ChatBackgroundPickerModel::choosePhoto() {
    choosing.reset();
    choosing =
        scope.start(choose({.title = tr("Choose from Photos"),
                            .folder = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation),
                            .filters = {FileChoice::photos()}}));
}

void ChatBackgroundPickerModel::chooseFile() {
    choosing.reset();
    choosing = scope.start(choose({.title = tr("Choose File"), .filters = {FileChoice::photos()}}));
}

Task<> ChatBackgroundPickerModel::choose(FileChoice choice) {
    QList<QUrl> files;
    try {
        files = co_await chooseFiles(std::move(choice));
    } catch (const std::exception&) {
        failed = true;
    }
    if (!files.isEmpty())
        co_await importPhoto(files.front().toLocalFile());
}

Task<> ChatBackgroundPickerModel::importPhoto(QString file) {
    const auto place = target();
    if (!place)
        co_return;
    busy = true;
    const auto done = qScopeGuard([this] { busy = false; });
    failed = false;
    try {
        const auto session = store->session;
        const auto chat = conversation.value() ? conversation->shared_from_this() : nullptr;
        auto& background = selection();
        co_await session.get<PendingWork>().finish([session, chat, file, place, &background,
                                                    before = background.choice.value()]() -> Task<> {
            const auto photo =
                co_await onPictureThread([file] { return ChatWallpaper::fromPhoto(PictureReader(file)); });
            // Don't save the photo if the chat now belongs to another person, or if another wallpaper has
            // been selected in the meantime.
            const bool isSame = !chat || chat->get<OwnBackground>().file.value() == place;
            if (isSame && background.choice.value() == before && session.token())
                background.save(photo, *place);
        });
    } catch (const std::exception&) {
        failed = true;
    }
}

void ChatBackgroundPickerModel::applyToAllChats() {
    try {
        store->session.get<DefaultBackground>().applyToAllChats();
        failed = false;
    } catch (...) {
        failed = true;
    }
}

#include "moc_ChatBackgroundPickerModel.cpp"
