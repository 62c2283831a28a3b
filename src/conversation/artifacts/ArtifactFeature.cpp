#include "ArtifactLink.h"
#include "MessageFeature.h"

namespace {

MessageFeature::Parts artifactParts(const ShownMessage& shown) {
    QVariantList elements;
    for (const auto& artifact : artifacts(*shown.message))
        elements.append(QVariantMap{{"kind", "artifact"},
                                    {"artifact", artifact.id.toString(QUuid::WithoutBraces)},
                                    {"title", artifact.title}});
    return {.below = elements};
}

} // namespace

extern const MessageFeature artifactFeature{.parts = artifactParts};
