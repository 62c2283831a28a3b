#pragma once

#include <QUrl>
#include <QUuid>
#include <QtQml/qqmlregistration.h>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// A file that the account keeps on the service.
struct LibraryFile {
    Q_GADGET
    QML_VALUE_TYPE(libraryFile)
public:
    QUuid id;
    QString filename;
    QString savedByDisplayName;
    QString contentType;
    qint64 sizeBytes = 0;
    QString createdAt;
    bool canChangeVisibility = false;
    bool isPublic = false;
    std::optional<QUrl> shareUrl;

    bool operator==(const LibraryFile&) const = default;

    /// As it is shown and saved.
    QString name() const;
    /// Where the service has it.
    QString path() const;
    /// For a search, without the blanks around what is searched for.
    bool matches(const QString& query) const;
};
BOOST_DESCRIBE_STRUCT(LibraryFile, (),
                      (id, filename, savedByDisplayName, contentType, sizeBytes, createdAt,
                       canChangeVisibility, isPublic, shareUrl))

/// A part of the list, the newest files first.
struct LibraryPage {
    std::vector<LibraryFile> items;
    /// Where the next one begins; none at the end.
    std::optional<QString> nextCursor;
};
BOOST_DESCRIBE_STRUCT(LibraryPage, (), (items, nextCursor))
