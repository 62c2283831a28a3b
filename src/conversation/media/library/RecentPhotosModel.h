#pragma once

#include "PhotoLibrary.h"
#include "RowModel.h"

/// The person's newest photos and videos, to choose some of them in an order.
class RecentPhotosModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Photo {
        QString path;
        /// What shows it.
        QString picture;
        bool video;
        /// Among the chosen ones, from 1 on; 0 for none.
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
    std::vector<QPropertyNotifier> changes;
    RunningTask finding;
    TaskScope scope;
};
