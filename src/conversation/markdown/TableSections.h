#pragma once

#include "MessageTextStyle.h"
#include "Observed.h"

#include <QQmlParserStatus>
#include <QVariantList>

/// Splits a table into sections, of which only those in view have to be laid out.
class TableSections : public QObject, public QQmlParserStatus {
    Q_OBJECT
    QML_ELEMENT
    Q_INTERFACES(QQmlParserStatus)
    /// A `MarkdownTable`.
    OBSERVED(QVariant, table)
    OBSERVED(QFont, font)
    OBSERVED(QString, codeFamily)
    /// For a `RecyclingRepeater`. Each entry has a `section`, a `TableSection`.
    DERIVED(QVariantList, entries)
    /// The first column is at the right.
    DERIVED(bool, rightToLeft)

private:
    void classBegin() override {}
    void componentComplete() override;
    void split();

    std::vector<QPropertyNotifier> changes;
};
