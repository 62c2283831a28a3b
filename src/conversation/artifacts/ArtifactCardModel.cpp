#include "ArtifactCardModel.h"

#include "ArtifactLink.h"
#include "ArtifactWindow.h"

void ArtifactCardModel::open(const QQuickItem* beside) const {
    auto& chat = *conversation.value();
    chat.session.get<ArtifactWindow>().open({.id = QUuid(artifact.value()), .title = title}, chat, *beside);
}

#include "moc_ArtifactCardModel.cpp"
