// Shop, its tiles and the cart.
const { shop, weapons } = require('../art/tools/mock-shop'),
  { frame, title, close } = require('../art/tools/kit-shop');
const tabs = [0, 1, 2, 3, 4].map(i => [
  'tab' + i,
  { kind: 'btn', up: shop((i + 1) % 5, weapons), down: shop(i, weapons), last: true },
]);

module.exports = ({ kit: { put, nine, lib, text, dark, button, emptiness, stroke2 } }) => {
  const g = (id, svg) => `<g id="${id}">${svg}</g>`,
    place = (id, x, y, w, h) => g(id, `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="none"/>`);
  const currency = (i, x, coin, on) =>
    g(
      'coin_type' + i,
      (on ? nine('button-yellow', x, 172, 84, 66) : `<rect x="${x}" y="172" width="84" height="66" fill="none"/>`) +
        put(coin, x + 20, on ? 180 : 186, 44),
    );
  const filter = (i, x, coin) => ({ kind: 'btn', up: currency(i, x, coin, false), down: currency(i, x, coin, true) });
  const total = (id, x, coin) =>
    nine('pill', x + 16, 646, 170, 44) +
    put(coin, x, 642, 52) +
    g(id, text('12.450', x + 60, 676, 24, { at: 'start', wide: 2.5 }));
  const pickerRow = look => ({
    svg: '<rect width="260" height="64" fill="#3A1828"/>' + nine(look, 4, 2, 252, 60),
    width: 260,
    height: 64,
  });
  // over all of the shop's sheet, title and cross
  const cart =
    frame(174, 66, 1017, 698) +
    nine('panel', 200, 108, 965, 504) +
    place('list_rect', 216, 120, 933, 480) +
    emptiness('txt_empty', 'Keranjangmu masih kosong.', 682, 366) +
    total('txt_price0', 212, 'coin-dew') +
    total('txt_price1', 416, 'coin-gold') +
    lib('shopping-cart', 628, 642, 48) +
    g('txt_num', dark('3', 690, 676, 24, { at: 'start' })) +
    button('red', 736, 632, 190, 76, 'Kosongkan', 22, 'btnS_clear_cart') +
    button('green', 936, 632, 214, 76, 'Beli Semua', 24, 'btnS_cart_buy') +
    title('Keranjang', 682, 2, 350) +
    close('btnS_exit');
  const row =
    g('txt_name', dark('Meriam Bambu', 122, 34, 20, { at: 'start' })) +
    nine('pill', 130, 46, 130, 38) +
    g('coint_type0', put('coin-gold', 120, 45, 40)) +
    g('coint_type1', put('coin-dew', 120, 45, 40)) +
    g('txt_coin', text('188', 168, 73, 21, { at: 'start', wide: 2.5 })) +
    g('txt_day', dark('30Day', 122, 104, 18, { at: 'start', bold: false })) +
    place('goods_rect', 10, 10, 100, 100) +
    g('txt_num', text('x1', 106, 106, 20, { at: 'end', wide: 2.5 })) +
    g('btn_close', put('round-red', 384, 28, 64) + stroke2('M404 46L428 70M428 46L404 70', 8));
  return {
    folder: 'shop',
    layouts: {
      ShopScreen: {
        from: 'mock-shop',
        parts: {
          ...Object.fromEntries(tabs),
          coin_type0: filter(0, 760, 'coin-dew'),
          coin_type1: filter(1, 846, 'coin-gold'),
          btnS_close: 'btn',
          btnS_recharge: 'btn',
          btnS_shopcart: 'btn',
          btnS_pickerButton: 'pos',
          role_rect: 'pos',
          hero: 'skip',
          vip_badge: 'pos',
          title: { sprite: {} },
          txt_level: 'text 84',
          txt_coins: 'text 108',
          txt_kestu: 'text 72',
          list_rect: { kind: 'pos', box: [208, 243, 732, 503] },
          txt_empty: { sprite: {} },
        },
      },
      ShopItemRender: {
        from: 'mock-shop',
        root: 'tile0',
        origin: [208, 248],
        parts: {
          item_bg: 'skip',
          btnS_buy: 'btn',
          btnS_intocart: 'btn',
          goods_bg: { kind: 'pos', box: [218, 312, 140, 140] },
          txt_name: 'text 144x46',
          coint_type0: 'image',
          coint_type1: 'image',
          txt_num: 'text 140',
          txt_coin: 'text 88',
          star0: 'image',
          star1: 'image',
          star2: 'image',
        },
      },
      ShoppingCart: {
        from: cart,
        origin: 'box',
        parts: {
          list_rect: 'pos',
          txt_empty: { sprite: {} },
          txt_num: 'text 50',
          txt_price0: 'text 120',
          txt_price1: 'text 120',
          btnS_exit: 'btn',
          btnS_clear_cart: 'btn',
          btnS_cart_buy: 'btn',
        },
      },
      ShopCartItem: {
        from: row,
        parts: {
          txt_name: 'text 260',
          coint_type0: 'image',
          coint_type1: 'image',
          txt_coin: 'text 86',
          txt_day: 'text 200',
          goods_rect: 'pos',
          txt_num: 'text 70',
          btn_close: 'btn',
        },
      },
    },
    pictures: {
      item_bg: 'shop-card',
      cart_item_bg: { svg: nine('row', 0, 0, 461, 120) + nine('slot', 8, 8, 104, 104), width: 461, height: 120 },
      btnS_pickerButton1: {
        svg: nine('input', 0, 0, 260, 64) + stroke2('M217 27L228 38L239 27', 7),
        width: 260,
        height: 64,
      },
      btnS_pickerButton2: {
        svg: nine('input', 0, 0, 260, 64) + stroke2('M217 38L228 27L239 38', 7),
        width: 260,
        height: 64,
      },
      btnS_pickerListItem1: pickerRow('row'),
      btnS_pickerListItem2: pickerRow('row-on'),
    },
  };
};
