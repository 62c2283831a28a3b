import QtQuick
import Vyn

/// What an agent asks, to be answered here or on a page.
DecisionCard {
    required property MessageContent content

    width: Math.min(360, content.widest)
    height: implicitHeight
    onPageWanted: option => content.wanted("Decision", { target: target, option: option })
}
