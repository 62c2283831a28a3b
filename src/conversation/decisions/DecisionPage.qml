import QtQuick
import Vyn

/// Opens the review or the confirmation of a decision in a message.
DecisionPages {
    required property decisionTarget target
    required property string option

    function begin() {
        open(target, option);
    }
}
