/*
 * Stacks a row of headings, a gap and an area with the picker, and sizes itself to them. New
 * columns or a new width discard all of it and build it again. The picker's events pass through
 * passOn(), which on opening and closing gives the area its new height and has the parent lay out
 * anew, and then sends the event on.
 */
#include "ui/QZLabelPicker.h"

#include "runtime/kit/Spacer.h"
#include "ui/QZLabelPickerListCellRenderer.h"
#include "ui/QZMobileUtil.h"
#include "ui/parts.h"

namespace aulivo {
namespace {

using QZMobileUtil::optimizeSize;

double gap()
{
    // Worked out at the first call and kept, so the device's scale must be settled by then.
    static const double size = optimizeSize(8);
    return size;
}

double openHeight()
{
    return optimizeSize(120);
}

}  // namespace

double QZLabelPicker::ROW_HEIGHT()
{
    static const double size = optimizeSize(44);
    return size;
}

QZLabelPicker::QZLabelPicker(std::vector<QZLabelPickerRowData> rowDatas, double width)
    : _rowDatas(std::move(rowDatas)), _givenWidth(width)
{
}

void QZLabelPicker::initialize()
{
    QZContainer::initialize();
    rebuild();
}

void QZLabelPicker::setRowDatas(std::vector<QZLabelPickerRowData> rowDatas)
{
    _rowDatas = std::move(rowDatas);
    rebuild();
}

void QZLabelPicker::setWidth(double width)
{
    // A layout that hands out the same width again ends here; a rebuild would replace the picker,
    // along with its state.
    if (width == _givenWidth)
        return;
    _givenWidth = width;
    rebuild();
}

void QZLabelPicker::rebuild()
{
    if (_picker)
        _picker->destroy();
    removeAllChildren();
    buildHeadings();
    buildPicker();
    addChild(_headings);
    addChild(make<Spacer>(gap(), SizeUnit::Pixels));
    addChild(_area);
    fit(ROW_HEIGHT());
}

void QZLabelPicker::buildHeadings()
{
    _headings = make<QZContainer>();
    _headings->flow = Flow::Horizontal;
    double tallest = 0;
    for (const QZLabelPickerRowData& column : _rowDatas) {
        TextFormat format = QZMobileUtil::createTextFormat();
        format.size = optimizeSize(13);
        format.align = TextFormat::Align::Center;
        const auto heading = parts::addLabel(*_headings, format, column.label, Containment::Contained);
        heading->setAutoSize(TextField::AutoSize::None);
        heading->setPointerEnabled(false);
        heading->setPointerChildrenEnabled(false);
        heading->setWordWrap(true);
        // Columns share the width evenly: three in 300 get 100 each. With no columns the loop does
        // not run, so nothing is divided by zero.
        heading->setWidth(_givenWidth / static_cast<double>(_rowDatas.size()));
        heading->setHeight(heading->textHeight() + heading->heightPadding());
        tallest = std::max(tallest, heading->height());
    }
    _headings->setSize(_givenWidth, tallest);
}

void QZLabelPicker::buildPicker()
{
    _picker = make<Picker>(ROW_HEIGHT(), [] { return make<QZLabelPickerListCellRenderer>(); });
    _picker->setSize(_givenWidth, ROW_HEIGHT());
    _picker->setOpenHeight(openHeight());
    for (const QZLabelPickerRowData& column : _rowDatas)
        _picker->addItem(column.dataProvider);
    _picker->addEventListener({Picker::opened, Picker::select, Picker::closed}, {this, &QZLabelPicker::passOn});

    _area = make<QZContainer>();
    _area->addChild(make<Spacer>(100));
    _area->addChild(_picker);
    _area->addChild(make<Spacer>(100));
}

void QZLabelPicker::fit(double areaHeight)
{
    _area->setSize(_givenWidth, areaHeight);
    // With headings 20 high, a gap of 8 and a row of 44 this gives 72 while closed; an open area
    // of 120 gives 148.
    setSize(_givenWidth, _headings->height() + gap() + areaHeight);
}

void QZLabelPicker::passOn(Event& event)
{
    // A selection leaves the height alone. Opening and closing change it, so the parent places its
    // children again before listeners hear of it.
    if (event.type() != Picker::select) {
        fit(_picker->isOpen() ? openHeight() : ROW_HEIGHT());
        if (auto* container = dynamic_cast<QZContainerBase*>(parent()))
            container->layout();
    }
    dispatchEvent(share(&event));
}

void QZLabelPicker::destroy()
{
    stopListening();
    _picker->destroy();
    QZContainer::destroy();
}

}  // namespace aulivo
