#pragma once

#include "Conversation.h"
#include "UserStickers.h"

#include <QSet>

/// What the tray of a composer offers: what the person used last, and their own stickers.
class ComposerTrayModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Choice {
        /// An emoji, the code of a custom face, or the id of a sticker.
        QString choice;
        /// What an emoji or a face is called.
        QString title;
        /// The character that shows it where it is a custom face.
        QString face;
        bool isSticker;
        /// Of the sticker's picture; empty as long as nothing is known of it.
        QString url;
        bool operator==(const Choice&) const = default;
        BOOST_DESCRIBE_CLASS(Choice, (), (choice, title, face, isSticker, url), (), ())
    };
    using Choices = RowModel<Choice, &Choice::choice>;
    struct Pack {
        QString pack;
        QString title;
        /// The face that stands for it.
        QString face;
        bool operator==(const Pack&) const = default;
        BOOST_DESCRIBE_CLASS(Pack, (), (pack, title, face), (), ())
    };
    using Tiles = RowModel<UserSticker, &UserSticker::stickerId>;

    OBSERVED(Conversation*, room)
    DERIVED(UserStickers*, stickers)
    /// Of custom faces: each a `Pack`.
    Q_PROPERTY(QVariantList packs READ packs CONSTANT)
    ROWS(Choices, recent)
    /// The stickers, after an empty one that stands for the next.
    ROWS(Tiles, tiles)

    ComposerTrayModel();

    static QVariantList packs();
    /// The tray opens.
    Q_INVOKABLE void begin();
    /// The picture of a sticker can't be had: its address may be an old one.
    Q_INVOKABLE void renew(const QUuid& sticker);
    Q_INVOKABLE void record(const QString& choice);
    /// False where that can't be.
    Q_INVOKABLE bool send(const QUuid& sticker);

private:
    void follow();
    void update();
    Task<> check();

    QStringList choices;
    /// The stickers are known: what is missing among them is gone.
    bool isChecked = false;
    /// Those that were asked for again since the tray has opened.
    QSet<QUuid> renewed;
    QPropertyNotifier change;
    TaskScope scope;
};
