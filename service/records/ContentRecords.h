#pragma once

#include <QJsonObject>
#include <QString>
#include <boost/describe.hpp>
#include <map>
#include <optional>
#include <vector>

/// Records that messages refer to, apart from the people and files in `Records.h`.
namespace service {

struct Sticker {
    QString id;
    QString media;
};
BOOST_DESCRIBE_STRUCT(Sticker, (), (id, media))

/// The stickers that an account has collected, with the same id.
struct StickerCollection {
    QString id;
    /// The newest first.
    std::vector<QString> stickers;
    /// The sticker that each upload has created, by the idempotency key of the upload.
    std::map<QString, QString> uploads;
};
BOOST_DESCRIBE_STRUCT(StickerCollection, (), (id, stickers, uploads))

/// The link preview of a web page. Its id is the address of the page.
struct Page {
    QString id;
    QString title;
    std::optional<QString> description;
    /// A media id.
    std::optional<QString> picture;
    std::optional<QString> siteName;
    std::optional<QString> authorName;
    std::optional<QString> authorHandle;
};
BOOST_DESCRIBE_STRUCT(Page, (), (id, title, description, picture, siteName, authorName, authorHandle))

/// A song. Its id is the number in links to the song.
struct Song {
    QString id;
    QString title;
    QString artist;
    // Media ids.
    std::optional<QString> cover;
    std::optional<QString> clip;
};
BOOST_DESCRIBE_STRUCT(Song, (), (id, title, artist, cover, clip))

/// The location of a person, which is shared with a chat for some time.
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

/// Shares a file with another account, or with an email address.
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
    /// Whether anyone with the link can load the file.
    bool isPublic = false;
    /// The newest first.
    std::vector<FileInvitation> invitations;
};
BOOST_DESCRIBE_STRUCT(LibraryFile, (), (id, saved, isPublic, invitations))

} // namespace service
