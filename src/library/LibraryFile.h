#pragma once

#include <QObject>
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
    std::optional<QString> shareUrl;

    bool operator==(const LibraryFile&) const = default;

    /// Returns the name under which the file is shown and saved.
    QString name() const;
    /// Returns the path of the file for requests.
    QString path() const;
    /// Returns the public link, or empty if only invited people can open the file.
    QString link() const;
    /// `query` must not have surrounding spaces.
    bool matches(const QString& query) const;
};
BOOST_DESCRIBE_STRUCT(LibraryFile, (),
                      (id, filename, savedByDisplayName, contentType, sizeBytes, createdAt,
                       canChangeVisibility, isPublic, shareUrl))

/// A part of the list, the newest files first.
struct LibraryPage {
    std::vector<LibraryFile> items;
    /// The position of the next page; absent on the last one.
    std::optional<QString> nextCursor;
};
BOOST_DESCRIBE_STRUCT(LibraryPage, (), (items, nextCursor))

/// Whether anyone with its link can open a file.
struct FileVisibility {
    QUuid id;
    bool canChangeVisibility;
    bool isPublic;
    std::optional<QString> shareUrl;
};
BOOST_DESCRIBE_STRUCT(FileVisibility, (), (id, canChangeVisibility, isPublic, shareUrl))

/// An invitation that lets another person open a file.
struct FileInvitation {
    QUuid id;
    std::optional<QString> userId;
    std::optional<QString> accountName;
    std::optional<QString> email;
    bool accepted;
    QString invitationUrl;

    QString name() const;
    /// Returns the link for the invited person, or empty if it doesn't lead to this file.
    QString link(const QUuid& file) const;
};
BOOST_DESCRIBE_STRUCT(FileInvitation, (), (id, userId, accountName, email, accepted, invitationUrl))
