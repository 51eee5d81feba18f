/*
 * Picks a name by chance from the list for the edition and sex, and sometimes puts a number behind
 * it.
 */
#include "names.h"

#include "game/shell/constants.h"
#include "platform/base/text.h"

namespace solvane::standin {

constexpr std::size_t mostLetters = 6;

namespace {

struct Names {
    const char *male, *female;
};
// Names are parted by single spaces. A string that goes on in the next line needs one at its end,
// or Vân and Yến would become one name.
constexpr Names names[] = {
    {"石头 大力 阿福 小虎 铁蛋 黑豆 飞毛腿 阿牛 小石头 雷子 大壮 豆包 老九 阿杰 小海 山娃 火炮 阿明 土豆 大鹏",
     "小花 甜豆 阿香 糖糖 小雨 露珠 果果 阿兰 蜜儿 小满 朵朵 团子 红豆 青青 小鹿 阿珍 樱桃 米粒 小雪 丸子"},
    {"An Bảo Bình Cường Dũng Đạt Đức Hải Hiếu Hùng Huy Khang Khoa Kiên Lâm Long Minh Nam Phong Phúc Quân Sơn Tài Tuấn",
     "Chi Diệp Hà Hạnh Hiền Hoa Hồng Hương Lan Linh Loan Mai My Nga Ngân Ngọc Nhung Oanh Quỳnh Thảo Trang Trúc Vân "
     "Yến"},
    {"Adi Agus Arif Bagus Bayu Budi Dedi Dimas Eko Fajar Galih Gilang Hadi Ilham Indra Joko Putra Raka Rizky Surya "
     "Yoga",
     "Ayu Bunga Citra Dewi Dian Fitri Gita Indah Intan Kirana Lina Maya Mega Melati Nia Putri Rani Ratna Sari Sinta "
     "Wulan"}};

}  // namespace

std::string antName(int sex, const std::function<int(int)>& roll) {
    const Names& list = Constants::ofEdition(names);
    const auto all = split(sex == 0 ? list.male : list.female, " ");
    const std::string& name = all[roll(static_cast<int>(all.size()) - 1)];
    // Many of these names are taken: players put a number behind them.
    const std::string numbered = name + std::to_string(10 + roll(89));
    // One roll in three keeps the plain name. Else 10 to 99 follows where it fits: Budi42 has six
    // letters, but Bagus42 seven, so Bagus stays plain.
    return roll(2) == 0 || firstUnits(numbered, mostLetters) != numbered ? name : numbered;
}

}  // namespace solvane::standin
