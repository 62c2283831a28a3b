#include "TimeLabelModel.h"

#include "DateText.h"
#include "MessageTime.h"

TimeLabelModel::TimeLabelModel() {
    text.setBinding([this] { return date().isValid() ? MessageTime::label(date()) : QString(); });
    details.setBinding([this] { return date().isValid() ? dateText(date(), wholeDate) : QString(); });
}

#include "moc_TimeLabelModel.cpp"
