#pragma once

#include "UploadedFile.h"

#include <QUrl>
#include <QUuid>
#include <functional>

class QImage;

/// An attachment of a draft. Files that the program has copied or created are in a folder of its own, so that
/// the draft doesn't depend on the original.
struct Attachment {
    QUuid id = QUuid::createUuid();
    QUrl url;
    /// The file that the person selected, if `url` is a copy of it.
    std::optional<QUrl> sourceURL;
    std::optional<UploadedFile> uploaded;
    std::optional<double> recordedSeconds;
    /// If set, the attachment is sent as a plain file of this type.
    std::optional<QString> fileContentType;

    bool operator==(const Attachment&) const = default;

    /// The name shown to the person. Files created by the program have meaningless names on the disk.
    QString name() const;
    bool isRecording() const;
    bool isImage() const;
    bool isVideo() const;
    /// Animated pictures can't be edited.
    bool canEditPhoto() const;

    struct Copy {
        std::optional<double> duration;
        std::optional<QString> fileContentType;
        /// Called repeatedly while copying. If it returns false, the copy is cancelled.
        std::function<bool()> isWanted;
    };
    // These functions are slow (see `NewAttachment`), and throw error messages for the person.
    /// Copies the file into the program's folder.
    static Attachment copy(const QUrl& url, const Copy& options = {});
    /// Saves a picture in the program's folder, as JPEG if the PNG would be too large.
    static Attachment pasted(const QImage& picture);
    /// Like `pasted`, for a photo with markup.
    static Attachment edited(const QImage& picture);
    /// For a recording that is about to begin; the file doesn't exist yet.
    static Attachment recording();
    /// Deletes the file if it belongs to the program.
    void discardOwnedFile() const;
};
BOOST_DESCRIBE_STRUCT(Attachment, (), (id, url, sourceURL, uploaded, recordedSeconds, fileContentType))
