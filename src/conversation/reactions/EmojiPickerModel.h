#pragma once

#include "RowModel.h"

/// The emoji and faces that match what is searched for.
class EmojiPickerModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString emoji;
        QString keywords;
        /// The character that shows it where it is a custom face.
        QString face;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (emoji, keywords, face), (), ())
    };
    using Rows = RowModel<Row, &Row::emoji>;

    OBSERVED(QString, search)
    /// For a text: a search finds custom faces, too.
    OBSERVED(bool, faces)
    /// Nothing but the faces of that pack; empty for emoji.
    OBSERVED(QString, pack)
    ROWS(Rows, rows)
    /// The first of them; empty for none.
    DERIVED(QString, first)

    EmojiPickerModel();

private:
    void find();

    std::vector<QPropertyNotifier> changes;
};
