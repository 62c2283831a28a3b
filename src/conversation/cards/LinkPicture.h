#pragma once

#include "Conversation.h"
#include "LoadedPicture.h"

/// A picture of a linked page, for a card. It is cached by the chat's `ChatLinkPreviews`.
class LinkPicture : public LoadedPicture {
    Q_OBJECT
    QML_ELEMENT
    // Both are set only once.
    OBSERVED(Conversation*, conversation)
    /// The `Qt.Edge` at which the card continues, or 0.
    OBSERVED(int, joined)

public:
    using LoadedPicture::LoadedPicture;

protected:
    bool isSet() const override;
    QImage cached(const PictureForm& form) const override;
    Task<QImage> read(PictureForm form) override;

private:
    Qt::Edges edges() const { return Qt::Edges(joined.value()); }
};
