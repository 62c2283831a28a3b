#include "HelpAndFeedbackModel.h"

#include "Desktop.h"
#include "Hosts.h"

#include <QTextBoundaryFinder>

namespace {

constexpr int maxTextLength = 2000;

/// Counts graphemes. For example, a letter with a combining accent is one character.
bool isTooLong(const QString& text) {
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text);
    for (int count = 0; count <= maxTextLength; ++count)
        if (characters.toNextBoundary() < 0)
            return false;
    return true;
}

} // namespace

HelpAndFeedbackModel::HelpAndFeedbackModel() {
    tooLong.setBinding([this] { return isTooLong(text); });
    ready.setBinding([this] { return !sending.running && !tooLong && !text.value().trimmed().isEmpty(); });
}

void HelpAndFeedbackModel::send() {
    if (ready)
        sending.begin([this] { return submit(); });
}

Task<> HelpAndFeedbackModel::submit() {
    using Category = AppFeedback::Category;
    const AppFeedback feedback{.category = feature ? Category::feature : Category::general, .text = text};
    co_await AppFeedback::send(feedback.request(), *session);
    sent = true;
}

void HelpAndFeedbackModel::openGuide() const {
    openAddress("https://" + Hosts::current().web + "/docs");
}

#include "moc_HelpAndFeedbackModel.cpp"
