#include "LongText.h"

#include <QQuickItem>
#include <QQuickTextDocument>
#include <QTextDocument>

void paintInSight(const QQuickTextDocument& document) {
    constexpr int longText = 10'000;
    if (auto* const view = qobject_cast<QQuickItem*>(document.parent()))
        view->setFlag(QQuickItem::ItemObservesViewport, document.textDocument()->characterCount() > longText);
}
