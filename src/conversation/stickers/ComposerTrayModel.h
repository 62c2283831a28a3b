#pragma once

#include "Conversation.h"
#include "UserStickers.h"

#include <QSet>

/// The contents of the composer's tray: what the user has used recently, and their own stickers.
class ComposerTrayModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Choice {
        /// An emoji, the code of a custom emoji, or the id of a sticker.
        QString choice;
        /// The name of the emoji.
        QString title;
        /// The character for a custom emoji.
        QString face;
        bool isSticker;
        /// The address of the sticker's picture, or empty if it isn't known yet.
        QString url;
        bool operator==(const Choice&) const = default;
        BOOST_DESCRIBE_CLASS(Choice, (), (choice, title, face, isSticker, url), (), ())
    };
    using Choices = RowModel<Choice, &Choice::choice>;
    struct Pack {
        QString pack;
        QString title;
        /// The emoji that represents the pack.
        QString face;
        bool operator==(const Pack&) const = default;
        BOOST_DESCRIBE_CLASS(Pack, (), (pack, title, face), (), ())
    };
    using Tiles = RowModel<UserSticker, &UserSticker::stickerId>;

    OBSERVED(Conversation*, conversation)
    DERIVED(UserStickers*, stickers)
    /// The packs of custom emoji, each a `Pack`.
    Q_PROPERTY(QVariantList packs READ packs CONSTANT)
    ROWS(Choices, recent)
    /// The stickers, after an empty entry for the button that adds one.
    ROWS(Tiles, tiles)

    ComposerTrayModel();

    static QVariantList packs();
    /// Called when the tray opens.
    Q_INVOKABLE void begin();
    /// Called if a sticker's picture can't be loaded, because its address may have expired.
    Q_INVOKABLE void renew(const QUuid& sticker);
    Q_INVOKABLE void record(const QString& choice);
    /// Returns false if the sticker can't be sent.
    Q_INVOKABLE bool send(const QUuid& sticker);

private:
    void follow();
    void update();
    Task<> check();

    QStringList choices;
    /// The stickers have been loaded, so a sticker that is missing among them has been deleted.
    bool isChecked = false;
    /// The stickers whose addresses have been requested again since the tray was opened.
    QSet<QUuid> renewed;
    TaskScope scope;
};
