// What is shown before the atlases are loaded: login, making of the ant, alert.
module.exports = ({ edition, kit: { nine, framed, text, dark } }) => {
  const login = {
    1: {
      'devicelogin-1': { kind: 'clip', name: 'devicelogin' },
      qqlogin: 'clip',
      'weibologin-1': { kind: 'clip', name: 'weibologin' },
      loginButtons: 'skip',
    },
    2: { weibologin: 'clip', loginButtons: 'skip' },
    3: { loginButtons: { kind: 'group', parts: { devicelogin: 'clip', faceBooklogin: 'clip' } } },
  }[edition];
  if (!login) throw new Error(`edition ${edition} has no login buttons`);
  // one button stands in the middle, two stand side by side; the words come from whoever shows the alert
  const answer = (id, colour, x) => `<g id="${id}">${nine('button-' + colour, x, 446, 240, 80)}</g>`;
  const shade = '<rect x="387" y="201" width="590" height="5" fill="#E2A863"/>', // as the atlas's dialogs have it
    alert =
      `${framed(362, 176, 640, 400, shade)}${nine('ribbon', 442, 122, 480, 88)}<g id="title">` +
      `${text('T', 682, 171, 32, { glow: '#6E1236', wide: 3.5 })}</g><g id="message">` +
      `${dark('M', 682, 360, 26, { bold: false })}</g>` +
      answer('no', 'red', 428) +
      answer('yes', 'green', 696) +
      answer('sure', 'green', 562);
  return {
    forms: {
      login: { from: 'mock-login', parts: login },
      role: {
        from: 'mock-role',
        parts: {
          male: { kind: 'clip', frames: ['male-off', 'male', 'male-off'] },
          female: { kind: 'clip', frames: ['female', 'female-on', 'female'] },
          'male-off': 'skip',
          'female-on': 'skip',
          roleName: { kind: 'input', box: [620, 312, 168, 56], hint: 'Tulis nama', colour: '#D9B8A0' },
          makename: edition === 1 ? 'clip' : 'skip',
          enterGame: 'clip',
        },
      },
      alert: {
        from: alert,
        parts: {
          title: { kind: 'label', box: [530, 130, 304, 56] },
          message: { kind: 'label', box: [400, 236, 564, 200] },
          no: 'clip',
          yes: 'clip',
          sure: 'clip',
        },
      },
    },
  };
};
