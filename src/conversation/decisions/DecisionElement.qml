import QtQuick
import Vyn

/// The card of a decision in a message.
DecisionCard {
    required property MessageContent content

    width: Math.min(360, content.widest)
    height: implicitHeight
    onPageWanted: option => content.wanted("DecisionPage", { target: target, option: option })
}
