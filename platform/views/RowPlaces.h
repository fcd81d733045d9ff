#pragma once
#include <functional>
#include <vector>

namespace kx {

// Where the rows of a list lie. Lengths run along the direction of scrolling, from the first row on; breadths across.
// Rows that were not measured yet are as long as the others on average.
class RowPlaces {
 public:
  // Sums of lengths differ by less, depending on the row from which they are counted.
  static constexpr double Hair = 1e-6;
  struct Place {
    double start = 0, length = 0;
    double side = 0, breadth = 0;
    double end() const { return start + length; }
  };
  virtual ~RowPlaces() = default;
  virtual int count() const = 0;
  virtual double length() const = 0;  // of all rows
  virtual void setBreadth(double breadth) = 0;

  virtual Place place(int row) = 0;
  virtual int rowAt(double place) = 0;  // the first that ends behind it; `count` when none does
  virtual bool startsBefore(int row, double place) = 0;

  virtual void measured(int row, double length) = 0;
  virtual void forget(int row) {}  // its size may have changed
  virtual void insert(int first, int count) = 0;
  virtual void erase(int first, int count) = 0;
  // Call it after a reload. The sizes of the old rows are the best guess for the new ones.
  virtual void recount(int count);
};

// Rows one after another. Only the rows near the last question are looked at, so that a list of a hundred thousand rows
// scrolls as fast as one of a hundred.
class RowLengths : public RowPlaces {
 public:
  explicit RowLengths(double gap) : m_gap(gap) {}
  int count() const override { return int(m_lengths.size()); }
  double length() const override;
  void setBreadth(double breadth) override { m_breadth = breadth; }
  Place place(int row) override;
  int rowAt(double place) override;
  bool startsBefore(int row, double place) override { return this->place(row).start < place - Hair; }
  void measured(int row, double length) override;
  void insert(int first, int count) override;
  void erase(int first, int count) override;

 private:
  double guess() const { return m_measured > 0 ? m_sumMeasured / m_measured : 50; }
  double settle(int row);
  void goTo(int row);

  std::vector<double> m_lengths;
  double m_gap, m_breadth = 0;
  int m_near = 0;      // the row asked for last
  double m_start = 0;  // its place
  double m_sum = 0;    // of all lengths that are settled
  int m_unknown = 0;   // how many are not
  double m_sumMeasured = 0;
  double m_measured = 0;
};

// Cells in several columns, line by line or each in the shortest column. The place of each cell follows from those
// before it, so they are laid out from the first one on, only as far as a caller asks.
class GridPlaces : public RowPlaces {
 public:
  struct Cell {
    double breadth = 0;  // 0: as a column
    double length = -1;  // below 0: unknown until it is measured
  };
  struct Form {
    int columns = 1;
    double itemGap = 0, lineGap = 0;
    bool waterfall = false;
  };
  GridPlaces(Form form, std::function<Cell(int row)> ask) : m_form(form), m_ask(std::move(ask)), m_ends(form.columns) {}

  int count() const override { return int(m_items.size()); }
  double length() const override;
  void setBreadth(double breadth) override;
  double columnBreadth() const;
  Place place(int row) override;
  int rowAt(double place) override;
  bool startsBefore(int row, double place) override;
  void measured(int row, double length) override;
  void forget(int row) override;
  void insert(int first, int count) override;
  void erase(int first, int count) override;
  void recount(int count) override;

 private:
  struct Item {
    double breadth = 0;
    double length = -1;           // measured, told by the adapter, or guessed when it was laid
    double start = 0, reach = 0;  // `reach`: the greatest end of this cell and all before it
    int column = 0;
    int span = 0;  // 0: the adapter was not asked yet
  };
  Item& itemAt(int row) { return m_items[std::size_t(row)]; }
  const Item& itemAt(int row) const { return m_items[std::size_t(row)]; }
  void learn(double length);
  double breadthOf(int span) const { return span * columnBreadth() + (span - 1) * m_form.itemGap; }
  double earliest() const;
  void layTo(int row);
  void layNext();
  void put(Item& item);
  void layAgainFrom(int row);

  const Form m_form;
  std::function<Cell(int)> m_ask;
  std::vector<Item> m_items;
  int m_laid = 0;              // how many have their places
  std::vector<double> m_ends;  // where the next cell of each column would start
  int m_next = 0;              // the next free column of the line
  double m_breadth = 0;
  double m_guess = 100;
  bool m_hasSeen = false;
};

}  // namespace kx
