import QtQuick
import Vyn

/// What has to be read before the message is answered.
DecisionPages {
    required property MessagePages pages
    required property decisionTarget target
    required property string option

    function begin() {
        open(target, option);
    }

    onClosed: destroy()
}
