#pragma once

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

    /// As it is shown and saved.
    QString name() const;
    /// Where the service has it.
    QString path() const;
    /// For whomever it is given to; empty when only people who are invited can open the file.
    QString link() const;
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

/// Whether anyone with its link can open a file.
struct FileVisibility {
    QUuid id;
    bool canChangeVisibility;
    bool isPublic;
    std::optional<QString> shareUrl;
};
BOOST_DESCRIBE_STRUCT(FileVisibility, (), (id, canChangeVisibility, isPublic, shareUrl))

/// Somebody who may open a file that isn't theirs.
struct FileInvitation {
    QUuid id;
    std::optional<QString> userId;
    std::optional<QString> accountName;
    std::optional<QString> email;
    bool accepted;
    QString invitationUrl;

    QString name() const;
    /// For the person who is invited to that file; empty when the address leads elsewhere.
    QString link(const QUuid& file) const;
};
BOOST_DESCRIBE_STRUCT(FileInvitation, (), (id, userId, accountName, email, accepted, invitationUrl))
