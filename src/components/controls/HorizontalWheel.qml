import QtQuick

/// Scrolls a horizontal list with the mouse wheel. If the view around it scrolls, too, set
/// `acceptedModifiers` to `Qt.ShiftModifier`.
WheelHandler {
    required property Flickable flickable

    enabled: flickable.contentWidth > flickable.width
    target: null
    onWheel: event => {
        const last = flickable.contentWidth - flickable.width;
        const turned = (event.angleDelta.x || event.angleDelta.y) / 2;
        flickable.contentX = flickable.originX + Math.max(0, Math.min(flickable.contentX - flickable.originX - turned, last));
    }
}
