#pragma once

#include "RowModel.h"

/// The emoji that match what is searched for.
class EmojiPickerModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString emoji;
        QString keywords;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (emoji, keywords), (), ())
    };
    using Rows = RowModel<Row, &Row::emoji>;

    OBSERVED(QString, search)
    ROWS(Rows, rows)
    /// The first of them; empty for none.
    DERIVED(QString, first)

    EmojiPickerModel();

private:
    void find();

    QPropertyNotifier change;
};
