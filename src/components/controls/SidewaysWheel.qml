import QtQuick

/// Moves what lies side by side by the wheel of a mouse. Where the wheel moves what is around it as well, this one asks
/// for Shift.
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
