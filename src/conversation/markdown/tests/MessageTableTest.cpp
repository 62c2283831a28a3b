#include "MarkdownDocument.h"
#include "ViewTest.h"

#include <QQuickTextDocument>
#include <QTextBlock>
#include <QTextDocument>

namespace {

QVariant tableOf(const QString& text) {
    return QVariant::fromValue(
        std::get<MarkdownTable>(MarkdownDocument::parse(text, true).blocks.front().content));
}

/// Returns the first item inside `item` that has this property, or null.
QQuickItem* itemWith(QQuickItem* item, const char* property) {
    if (item->metaObject()->indexOfProperty(property) >= 0)
        return item;
    for (auto* const child : item->childItems())
        if (auto* const found = itemWith(child, property))
            return found;
    return nullptr;
}

} // namespace

TEST_F(ViewTest, HebrewTablesBeginAtTheRight) {
    auto* const table = show(R"(MessageTable {
                id: page
                required property var content
                widest: 200
                table: content
            })",
                             {{"content", tableOf("|שם|טלפון|הערה|\n|-|-|-|\n|מאיה|052 123 4567|" +
                                                  QString("Call! ").repeated(20) + '|')}});
    EXPECT_GT(table->property("contentX").toReal(), 100);
    EXPECT_EQ(table->property("contentX").toReal(), table->property("contentWidth").toReal() - 200);
    QMap<QString, Qt::LayoutDirection> directions;
    const auto* const edit = itemWith(table, "textDocument");
    ASSERT_TRUE(edit);
    const auto* const words = edit->property("textDocument").value<QQuickTextDocument*>()->textDocument();
    for (auto cell = words->begin(); cell.isValid(); cell = cell.next())
        directions[cell.text().left(5)] = cell.textDirection();
    EXPECT_EQ(directions["מאיה"], Qt::RightToLeft);
    EXPECT_EQ(directions["052 1"], Qt::LeftToRight);
    EXPECT_EQ(directions["Call!"], Qt::LeftToRight);
}

TEST_F(ViewTest, ShortcutsWorkWhileATableHasTheFocus) {
    auto* const page = show(R"(Item {
                id: page
                required property var content
                property bool searches: false
                width: 300
                height: 300
                MessageTable {
                    objectName: "table"
                    widest: 300
                    table: page.content
                }
                Shortcut {
                    sequence: "Ctrl+F"
                    onActivated: page.searches = true
                }
            })",
                            {{"content", tableOf("|Name|City|\n|-|-|\n|Anna|Oslo|")}});
    click(find("table"));
    press(Qt::Key_F, Qt::ControlModifier);
    EXPECT_TRUE(page->property("searches").toBool());
}
