#include "NameOrder.h"

QCollator nameOrder() {
    // Names follow the person's own language. A desktop without one has no order for them.
    const auto locale = QLocale::system();
    QCollator order(locale.language() == QLocale::C ? QLocale(QLocale::English) : locale);
    order.setNumericMode(true);
    order.setCaseSensitivity(Qt::CaseInsensitive);
    return order;
}
