#include "NameOrder.h"

QCollator nameOrder() {
    // Sort by the rules of the person's own language. The C locale has no rules for names, so use English.
    const auto locale = QLocale::system();
    QCollator order(locale.language() == QLocale::C ? QLocale(QLocale::English) : locale);
    order.setNumericMode(true);
    order.setCaseSensitivity(Qt::CaseInsensitive);
    return order;
}
