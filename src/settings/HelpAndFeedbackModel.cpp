#include "HelpAndFeedbackModel.h"

#include "Desktop.h"
#include "Draft.h"
#include "Hosts.h"
#include "NetworkError.h"
#include "ProblemReport.h"

HelpAndFeedbackModel::HelpAndFeedbackModel() {
    appChange = app.addNotifier([this] { session = app->session(); });
    tooLong.setBinding([this] { return ProblemReport::isTooLong(text); });
    ready.setBinding([this] { return !sending && !tooLong && !text.value().trimmed().isEmpty(); });
}

void HelpAndFeedbackModel::send() {
    using Category = AppFeedback::Category;
    if (ready && session)
        scope.start(submit({.category = feature ? Category::feature : Category::general, .text = text}));
}

Task<> HelpAndFeedbackModel::submit(AppFeedback feedback) {
    sending = true;
    error = QString();
    const auto unconfirmed = tr("Delivery unconfirmed. Check before sending again.");
    try {
        co_await session->perform(feedback.request());
        sent = true;
    } catch (const Cancelled&) {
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
