#include "RecentPhotosModel.h"

RecentPhotosModel::RecentPhotosModel() {
    loading = true;
    library.newest.onChange(this, [this] {
        finding.reset();
        finding = scope.start(findPictures());
    });
    // If there are no photos, `newest` stays empty and sends no notification.
    library.loading.onChange(this, [this] {
        if (library.newest.value().empty())
            loading = false;
    });
}

Task<> RecentPhotosModel::findPictures() {
    std::vector<Photo> next;
    for (const auto& photo : library.newest.value()) {
        const auto picture = co_await PhotoLibrary::thumbnail(photo);
        next.push_back({.path = photo.path,
                        .picture = picture.isEmpty() ? photo.path : picture.toLocalFile(),
                        .video = photo.isVideo});
    }
    found = next;
    loading = false;
    update();
}

void RecentPhotosModel::toggle(const QString& path) {
    if (!order.removeOne(path))
        order.append(path);
    update();
}

void RecentPhotosModel::update() {
    // A photo may have been deleted meanwhile.
    order.removeIf(
        [&](const QString& path) { return std::ranges::find(found, path, &Photo::path) == found.end(); });
    for (auto& photo : found)
        photo.order = int(order.indexOf(photo.path)) + 1;
    photos.set(found);
    QList<QUrl> files;
    for (const auto& path : order)
        files.append(QUrl::fromLocalFile(path));
    chosen = files;
}

#include "moc_RecentPhotosModel.cpp"
