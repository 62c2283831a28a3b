#include "TimeLabelModel.h"

#include "MessageTime.h"

TimeLabelModel::TimeLabelModel() {
    text.setBinding([this] { return date().isValid() ? MessageTime::label(date()) : QString(); });
    details.setBinding([this] {
        return date().isValid() ? QLocale().toString(date().toTimeZone(localZone()), QLocale::LongFormat)
                                : QString();
    });
}

#include "moc_TimeLabelModel.cpp"
