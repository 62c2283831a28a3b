#include "ChatBackground.h"

#include "Worker.h"

void ChatBackground::load(const std::optional<ChatBackgroundFile>& file) {
    loading.reset();
    if (file == loaded.value())
        return;
    reset(std::nullopt);
    if (!file)
        return;
    loading = scope.start([this, file = *file]() -> Task<> {
        const auto read = co_await inBackground([file] { return file.read(); });
        choice = read;
        loaded = file;
    });
}

void ChatBackground::save(const ChatWallpaper& wallpaper, const ChatBackgroundFile& file) {
    file.write(wallpaper);
    loading.reset();
    loaded = file;
    choice = wallpaper;
}

void ChatBackground::reset(const std::optional<ChatBackgroundFile>& file) {
    loading.reset();
    loaded = file;
    choice = ChatWallpaper();
}
