// Lists: rows of one class over a vector of data. Rows exist only for what is visible and are reused while the list is
// scrolled.
//
//     auto list = make<List>(400, 300);
//     list->setRows<FriendRow>();
//     list->setLayout(ListLayout::column(8));
//     list->setData(friends);
//     list->on(Event::change).add(this, &FriendDlg::onPicked);
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "platform/kit/scrollbox.h"

namespace solvane {

class List;

// One entry of a list: any value. Two are the same when their values are equal (objects: when they are one object).
class RowData {
  public:
    RowData() = default;
    template <class T, class = std::enable_if_t<!std::is_same_v<std::decay_t<T>, RowData>>>
    RowData(T value) : value_(std::make_shared<Value<T>>(std::move(value))) {}
    RowData(const char* text) : RowData(std::string(text)) {}

    explicit operator bool() const { return value_ != nullptr; }
    // The value; none when it is of another kind.
    template <class T>
    const T* get() const {
        auto* value = dynamic_cast<const Value<T>*>(value_.get());
        return value ? &value->value : nullptr;
    }
    // A copy of the value; an empty one when it is of another kind.
    template <class T>
    T as() const {
        auto* value = get<T>();
        return value ? *value : T{};
    }
    friend bool operator==(const RowData& a, const RowData& b) {
        return a.value_ == b.value_ || (a.value_ && b.value_ && a.value_->equals(*b.value_));
    }

  private:
    struct AnyValue {
        virtual ~AnyValue() = default;
        virtual bool equals(const AnyValue& other) const = 0;
    };
    template <class T>
    struct Value : AnyValue {
        explicit Value(T v) : value(std::move(v)) {}
        bool equals(const AnyValue& other) const override {
            if constexpr (requires { value == value; }) {
                auto* same = dynamic_cast<const Value*>(&other);
                return same && value == same->value;
            } else {
                return this == &other;
            }
        }
        T value;
    };
    std::shared_ptr<const AnyValue> value_;
};

// The base of rows. The list writes index, owner, data, selection and, where its layout gives one, the size; a changed
// row is updated once before the next drawing: commitData, selectDraw, size, layout.
//
// A tap selects the row and never unselects it. It is over when the finger leaves the row, when the list scrolls away
// under it and when the row leaves the stage; a second finger doesn't count.
class ListRow : public Control {
  public:
    ListRow();

    int index() const { return index_; }
    void setIndex(int index);
    List* owner() const { return owner_; }
    void setOwner(List* owner);
    const RowData& data() const { return data_; }
    void setData(const RowData& data);
    bool isSelected() const { return selected_; }
    void setSelected(bool selected);  // raises "change" when it differs
    // Shows the same data again.
    void redraw() { mark(dataChanged); }
    int touchId() const { return touchId_; }  // of the finger that presses the row, −1 when none

  protected:
    virtual void commitData() {}
    virtual void selectDraw() {}
    virtual void layout() {}
    // The extent of a row whose list gives it none.
    virtual Point naturalSize() const { return {}; }
    virtual void pressChanged() {}       // touchId() has changed
    void endTouch() { setTouchId(-1); }  // selects nothing; for what a button of the row has done with it

    void update() override;
    void onStageChanged(bool on) override;

  private:
    void scrolled();
    void touched(TouchEvent& event);
    void setTouchId(int id);

    RowData data_;
    List* owner_ = nullptr;
    int index_ = -1, touchId_ = -1;
    bool selected_ = false;
};

// Where rows stand. Gaps and insets in points. All rows of tiles have the extent of the first row.
struct ListLayout {
    enum class Kind { column, row, tiledRows, tiledColumns };
    enum class Align { start, centre, end };

    static ListLayout column(double gap = 0) { return {Kind::column, gap, 0, 0}; }  // rows may differ in height
    static ListLayout row(double gap = 0, double top = 0) { return {Kind::row, 0, gap, top}; }  // as high as the list
    static ListLayout tiledRows(double vertical, double horizontal, double top = 0, Align across = Align::start,
                                Align down = Align::start) {
        return {Kind::tiledRows, vertical, horizontal, top, across, down};
    }
    static ListLayout tiledColumns(double vertical, double horizontal, double top = 0) {  // down, then right
        return {Kind::tiledColumns, vertical, horizontal, top};
    }

    Kind kind = Kind::column;
    double verticalGap = 0, horizontalGap = 0, top = 0;
    Align across = Align::start, down = Align::start;  // of tiles that don't fill the list
};

// Raises "change" for the selection, also when it was cleared.
class List : public ScrollBox {
  public:
    explicit List(double width = 0, double height = 0);
    ~List() override;

    using Data = std::vector<RowData>;
    // New data clear the selection and go back to the start.
    void setData(Data data);
    template <class T>
    void setData(const std::vector<T>& values) {
        setData(Data(values.begin(), values.end()));
    }
    void clearData() { setData(Data()); }
    // What the data have become: stays where the list stands, and the selected entry stays selected as long as it is
    // among them. All rows are drawn anew, since objects may have changed within.
    void refill(Data data);
    template <class T>
    void refill(const std::vector<T>& values) {
        refill(Data(values.begin(), values.end()));
    }
    int size() const { return static_cast<int>(data_.size()); }
    RowData item(int index) const;  // an empty one outside

    // The class of the rows. Changing it makes all rows anew.
    using RowMaker = std::function<Ref<ListRow>()>;
    void setRowMaker(RowMaker make);
    template <class Row>
    void setRows() {
        setRowMaker([] { return Ref<ListRow>(make<Row>()); });
    }
    void setLayout(const ListLayout& layout);

    int selectedIndex() const { return selected_; }  // −1: none
    RowData selectedItem() const { return item(selected_); }
    void setSelectedIndex(int index);  // raises "change" when it differs

    // Brings the row into view; it exists after the next update.
    void scrollToIndex(int index);
    ListRow* rowAt(int index) const;  // none when it isn't visible
    void redrawRow(int index);
    void redrawRows();

    void dispose() override;

  protected:
    void update() override;
    Rect contentBounds() const override { return {0, 0, extent_.x, extent_.y}; }
    void moved() override { mark(dataChanged); }

  private:
    void rowChanged(Event& event);
    void measureRow();
    void placeAll();
    bool showRows();
    ListRow& showRow(int index);
    void removeRows();

    Data data_;
    RowMaker make_;
    ListLayout layout_;
    std::map<int, Ref<ListRow>> rows_;  // shown, by index
    std::vector<Ref<ListRow>> spare_;   // for reuse, in no tree
    std::map<int, double> heights_;     // of a column's rows, as far as they have been seen
    std::vector<Point> places_;         // of all rows
    Point tile_, extent_;               // of one row, of all
    int selected_ = -1;
    bool selecting_ = false;
};

}  // namespace solvane
