#pragma once

#include <QQuickItem>

/// Puts its children below each other or side by side, as soon as one of them changes. Qt's own positioners
/// do so only just before the next frame: too late for whoever asks for a height now. A child without a
/// length in that direction leaves no gap.
class Stack : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool horizontal MEMBER m_horizontal WRITE setHorizontal NOTIFY changed)
    Q_PROPERTY(qreal spacing MEMBER m_spacing WRITE setSpacing NOTIFY changed)
    /// Where children lie that are narrower than the stack, or lower than a horizontal one: 0 at the
    /// beginning, 1 at the end. Below each other, those that are `turned` lie at the end in any case: such
    /// texts begin there.
    Q_PROPERTY(qreal alignment MEMBER m_alignment WRITE setAlignment NOTIFY changed)

public:
    explicit Stack(QQuickItem* parent = nullptr);
    ~Stack() override;

    void setHorizontal(bool horizontal);
    void setSpacing(qreal spacing);
    void setAlignment(qreal alignment);

Q_SIGNALS:
    void changed();

protected:
    /// The children that take part, in their order.
    virtual QList<QQuickItem*> members() const { return childItems(); }
    void arrange();
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;

    /// Several things change: `arrange` waits until all have.
    bool m_changing = false;

private:
    void set(auto& member, auto value);
    void place();

    bool m_horizontal = false;
    qreal m_spacing = 0;
    qreal m_alignment = 0;
    bool m_stale = false;
    /// Some children don't lie at the beginning.
    bool m_aside = false;
};
