#pragma once

#include "UploadedFile.h"

#include <QUrl>
#include <QUuid>
#include <functional>

class QImage;

/// A file of a draft. Those that the program made itself lie in a folder of its own, so that the draft
/// survives the loss of the file that was picked.
struct Attachment {
    QUuid id = QUuid::createUuid();
    QUrl url;
    /// What the person picked, when this is a copy of it.
    std::optional<QUrl> sourceURL;
    std::optional<UploadedFile> uploaded;
    std::optional<double> recordedSeconds;
    /// Sent as a plain file of this type.
    std::optional<QString> fileContentType;

    bool operator==(const Attachment&) const = default;

    /// As the person reads it: files that the program makes are named by numbers.
    QString name() const;
    /// It was recorded here.
    bool isRecording() const;
    bool isImage() const;
    bool isVideo() const;
    /// Moving pictures can't be edited.
    bool canEditPhoto() const;

    struct Copy {
        std::optional<double> duration;
        std::optional<QString> fileContentType;
        /// Asked again and again, if given: the copy ends as cancelled once nobody wants it.
        std::function<bool()> isWanted;
    };
    // These take their time, see `NewAttachment`, and throw what to tell the person.
    /// Copies the file into the program's folder.
    static Attachment copy(const QUrl& url, const Copy& options = {});
    /// Keeps a picture in the program's folder, as a JPEG when it is too large otherwise.
    static Attachment pasted(const QImage& picture);
    /// The same for a photo that was marked up.
    static Attachment edited(const QImage& picture);
    /// For a recording that is about to begin: there is no file yet.
    static Attachment recording();
    /// Deletes the file when it is one of the program's own.
    void discardOwnedFile() const;
};
BOOST_DESCRIBE_STRUCT(Attachment, (), (id, url, sourceURL, uploaded, recordedSeconds, fileContentType))
