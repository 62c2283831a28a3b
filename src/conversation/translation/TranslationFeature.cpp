#include "ArtifactLink.h"
#include "MessageFeature.h"
#include "MessageRules.h"
#include "MessageTranslations.h"
#include "Translated.h"

namespace {

MessageFeature::Parts translationParts(const ShownMessage& shown) {
    const auto translation = shown.conversation.get<MessageTranslations>().of(*shown.message);
    if (!translation || translation->state == MessageTranslations::State::hidden)
        return {};
    return {.last = {QVariantMap{{"kind", "translation"},
                                 {"progress", int(translation->state)},
                                 {"text", translation->text}}}};
}

QString spokenTranslation(const ShownMessage& shown) {
    const auto translation = shown.conversation.get<MessageTranslations>().of(*shown.message);
    return translation && translation->state == MessageTranslations::State::shown
               ? translated("Translation: %1").arg(translation->text)
               : QString();
}

std::vector<MenuEntry> translationEntries(const ShownMessage& shown) {
    const auto& message = *shown.message;
    if (bubbleText(message).isEmpty() || !selectable(message) ||
        (message.metadata && message.metadata->artifactAction))
        return {};
    auto& translations = shown.conversation.get<MessageTranslations>();
    const auto translation = translations.of(message);
    const bool isShown = translation && (translation->state == MessageTranslations::State::shown ||
                                         translation->state == MessageTranslations::State::loading);
    return {{.title = isShown ? translated("Hide Translation") : translated("Translate"),
             .icon = "vyn-symbol-translate",
             .work = [&translations, message = shown.message, isShown] {
                 isShown ? translations.hide(message) : translations.translate(message);
             }}};
}

} // namespace

extern const MessageFeature translationFeature{
    .parts = translationParts, .entries = translationEntries, .spoken = spokenTranslation};
