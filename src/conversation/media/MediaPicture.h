#pragma once

#include "ChatMediaItem.h"
#include "LoadedPicture.h"

class Conversation;

/// Shows a photo of a chat, or the first frame of a video. Without `conversation` and `media`, it shows a
/// local file.
class MediaPicture : public LoadedPicture {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatMediaItem, media)
    /// The file is being downloaded because the person has asked for it.
    DERIVED(bool, downloading)

public:
    explicit MediaPicture(QQuickItem* parent = nullptr);
    ~MediaPicture() override;

    /// Tries again after a failure.
    Q_INVOKABLE void retry();

protected:
    bool isSet() const override;
    QImage cached(const PictureForm& form) const override;
    Task<QImage> read(PictureForm form) override;
    Task<QString> moving() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    std::optional<ChatMediaItem> item() const;
    void followFailure();
    Task<> renew(std::shared_ptr<Conversation> chat, QString message);

    QMetaObject::Connection reconnecting;
    TaskScope retries;
};
