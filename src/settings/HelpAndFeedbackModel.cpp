#include "HelpAndFeedbackModel.h"

#include "Desktop.h"
#include "Draft.h"
#include "Hosts.h"
#include "NetworkError.h"

#include <QTextBoundaryFinder>

namespace {

constexpr int longestText = 2000;

/// What a person sees as one character counts as one.
bool isTooLong(const QString& text) {
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text);
    for (int count = 0; count <= longestText; ++count)
        if (characters.toNextBoundary() < 0)
            return false;
    return true;
}

} // namespace

HelpAndFeedbackModel::HelpAndFeedbackModel() {
    tooLong.setBinding([this] { return isTooLong(text); });
    ready.setBinding([this] { return !sending && !tooLong && !text.value().trimmed().isEmpty(); });
}

void HelpAndFeedbackModel::send() {
    using Category = AppFeedback::Category;
    if (ready)
        scope.start(submit({.category = feature ? Category::feature : Category::general, .text = text}));
}

Task<> HelpAndFeedbackModel::submit(AppFeedback feedback) {
    sending = true;
    error = QString();
    const auto unconfirmed = tr("Delivery unconfirmed. Check before sending again.");
    try {
        co_await session->perform(feedback.request());
        sent = true;
    } catch (const Interrupted&) {
        error = unconfirmed;
    } catch (const std::exception& failure) {
        error = retryableDelivery(failure) ? unconfirmed : describe(failure);
    }
    sending = false;
}

void HelpAndFeedbackModel::openGuide() const {
    openAddress("https://" + Hosts::current().web + "/docs");
}

#include "moc_HelpAndFeedbackModel.cpp"
