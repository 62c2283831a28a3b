#pragma once

#include "PhotoLibrary.h"
#include "RowModel.h"

/// The person's newest photos and videos, and the order in which some of them were selected.
class RecentPhotosModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Photo {
        QString path;
        /// The path of the picture to show, which is a thumbnail if possible.
        QString picture;
        bool video;
        /// The number among the selected ones, starting with 1; 0 if it isn't selected.
        int order;
        bool operator==(const Photo&) const = default;
        BOOST_DESCRIBE_CLASS(Photo, (), (path, picture, video, order), (), ())
    };
    using Photos = RowModel<Photo, &Photo::path>;

    ROWS(Photos, photos)
    DERIVED(bool, loading)
    DERIVED(QList<QUrl>, chosen)

    RecentPhotosModel();

    Q_INVOKABLE void toggle(const QString& path);

private:
    Task<> findPictures();
    void update();

    PhotoLibrary library{40};
    std::vector<Photo> found;
    QStringList order;
    RunningTask finding;
    TaskScope scope;
};
