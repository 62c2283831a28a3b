#pragma once

#include "Conversation.h"
#include "LoadedPicture.h"

/// A picture that a linked page names, in a card. Its chat keeps it.
class LinkPicture : public LoadedPicture {
    Q_OBJECT
    QML_ELEMENT
    // Both are set once.
    OBSERVED(Conversation*, room)
    /// The Qt.Edge behind which the card goes on; 0 for none.
    OBSERVED(int, joined)

public:
    using LoadedPicture::LoadedPicture;

protected:
    bool isSet() const override;
    QImage held(const PictureForm& form) const override;
    Task<QImage> read(PictureForm form) override;

private:
    Qt::Edges edges() const { return Qt::Edges(joined.value()); }
};
