#pragma once

#include <QJsonObject>
#include <QString>
#include <boost/describe.hpp>
#include <map>
#include <optional>
#include <vector>

/// What messages point to, beside the people and files of `Records.h`.
namespace service {

struct Sticker {
    QString id;
    QString media;
};
BOOST_DESCRIBE_STRUCT(Sticker, (), (id, media))

/// Somebody's own stickers; its id is the account's.
struct StickerCollection {
    QString id;
    /// The newest first.
    std::vector<QString> stickers;
    /// What was made of an upload, by its idempotency key.
    std::map<QString, QString> uploads;
};
BOOST_DESCRIBE_STRUCT(StickerCollection, (), (id, stickers, uploads))

/// What a link preview tells of a web page; its id is the page's address.
struct Page {
    QString id;
    QString title;
    std::optional<QString> description;
    /// A media id.
    std::optional<QString> picture;
    std::optional<QString> siteName;
    std::optional<QString> authorName;
    std::optional<QString> authorHandle;
    /// Where the page says that its picture lies. A path is one of this service.
    std::optional<QString> pictureAddress;
};
BOOST_DESCRIBE_STRUCT(Page, (),
                      (id, title, description, picture, siteName, authorName, authorHandle, pictureAddress))

/// Its id is the number that music links carry.
struct Song {
    QString id;
    QString title;
    QString artist;
    // Media ids.
    std::optional<QString> cover;
    std::optional<QString> clip;
};
BOOST_DESCRIBE_STRUCT(Song, (), (id, title, artist, cover, clip))

/// Where somebody is, shown to a chat for a while.
struct LocationShare {
    QString id;
    QString chat;
    QString account;
    double latitude = 0;
    double longitude = 0;
    /// In metres.
    std::optional<double> accuracy;
    QString taken;
    QString expires;
};
BOOST_DESCRIBE_STRUCT(LocationShare, (), (id, chat, account, latitude, longitude, accuracy, taken, expires))

/// Lets somebody have a file of another's library, by their account or an e-mail address.
struct FileInvitation {
    QString id;
    std::optional<QString> userId;
    std::optional<QString> email;
};
BOOST_DESCRIBE_STRUCT(FileInvitation, (), (id, userId, email))

/// A file in its owner's library; its id is that of the media.
struct LibraryFile {
    QString id;
    QString saved;
    /// Whoever has the link may fetch it.
    bool isPublic = false;
    /// The newest first.
    std::vector<FileInvitation> invitations;
};
BOOST_DESCRIBE_STRUCT(LibraryFile, (), (id, saved, isPublic, invitations))

} // namespace service
