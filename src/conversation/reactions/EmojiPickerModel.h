#pragma once

#include "RowModel.h"

/// The emoji that match the searched text.
class EmojiPickerModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString emoji;
        QString keywords;
        /// The character for a custom emoji, or empty.
        QString face;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (emoji, keywords, face), (), ())
    };
    using Rows = RowModel<Row, &Row::emoji>;

    OBSERVED(QString, search)
    /// The emoji is for a text, so a search also finds custom emoji.
    OBSERVED(bool, faces)
    /// Only shows the custom emoji of this pack. Empty for normal emoji.
    OBSERVED(QString, pack)
    ROWS(Rows, rows)
    /// The first result, or empty.
    DERIVED(QString, first)

    EmojiPickerModel();

private:
    void find();
};
