"""The documents that the client reads: everything of the tables (xml.data), and the steps of the guide."""
from contextlib import contextmanager
from xml.sax.saxutils import quoteattr

from rows import ATTRIBUTES, bonuses, goods_list, number_of, roles, span, table
from rules import WEAPONS

AIM_TEXT = {'id': ' Sudut {}–{}°.', 'vi': ' Góc {}–{}°.', 'zh': '角度{}–{}°。'}
SUIT_TEXT = {'id': ' Set {}: bonus untuk {} potong.', 'vi': ' Bộ {}: thưởng khi mặc {} món.', 'zh': '“{}”穿{}件有加成。'}
SALE = {'new': 2, 'hot': 1, 'vip': 6}
IN_COMPANY = 'team', 'union', 'wedding', 'proposal', 'friend'  # guides of missions that take others


class Xml:
    def __init__(self, language):
        self.language = language
        self.lines = ['<?xml version="1.0" encoding="utf-8"?>']
        self.depth = 0

    def line(self, text):
        self.lines.append(' ' * self.depth + text)

    def add(self, tag, _end='/>', **attributes):
        cells = ''.join(f' {key}={quoteattr(str(value))}' for key, value in attributes.items())
        self.line(f'<{tag}{cells}{_end}')

    @contextmanager
    def inside(self, tag, **attributes):
        """What is added in this block stands inside the tag."""
        self.add(tag, _end='>', **attributes)
        self.depth += 1
        yield
        self.depth -= 1
        self.line(f'</{tag}>')

    def text(self, row, column='name'):
        """The cell of the language: 'name' holds Indonesian, 'vi' and 'zh' (or 'text_vi', …) stand beside it."""
        if self.language == 'id':
            return row[column]
        return row[self.language if column == 'name' else f'{column}_{self.language}']

    def __str__(self):
        return '\n'.join(self.lines) + '\n'


def levels(x):
    with x.inside('memlevelattr'):
        for row in table('levels'):
            x.add('memattr', experience=row['experience'], blood=row['blood'])


def goods(x):
    suit_of = {pair: suit for suit in table('suits') for pair, _ in goods_list(suit['parts'])}
    better = dict(smelted_pairs())
    # A better piece counts as the one that it was made of.
    praised = suit_of | {better[pair]: suit for pair, suit in suit_of.items() if pair in better}
    with x.inside('propsslist'):
        for row in table('goods'):
            number = number_of(row)
            one_of_goods(x, row, number in suit_of, number in better, suit_text(x, praised.get(number)))


def suit_text(x, suit):
    if not suit:
        return ''
    counts = [worn for worn, *_ in bonuses(suit)]
    return SUIT_TEXT[x.language].format(x.text(suit), '–'.join(map(str, sorted({min(counts), max(counts)}))))


def one_of_goods(x, row, in_suit, smelted, more_text):
    wear = row['category'] < 15
    body = int(row['category'] in (11, 1, 6))
    aim = AIM_TEXT[x.language].format(*WEAPONS[row['frame'] // 10][:2]) if row['category'] == 11 else ''
    with x.inside(
        'props',
        pcate=row['category'],
        pframe=row['frame'],
        pname=x.text(row),
        pstatus=f"{int(row['gold'] > 0)}0{int(row['dew'] > 0)}0{int(row['union'] > 0)}",
        pgender=row['sex'],
        plevel=row['quality'],
        upgradetype=f'{body}{body}{int(smelted)}{body}0',
        pdec=x.text(row, 'text') + aim + more_text,
        sellplace=int(row['place'] not in ('shop', 'new', 'hot')),
        lowerlevel=row['level'],
        isconsum=int(not wear),
        proptype=10 if in_suit else 1 if wear else 2,
        saleobj=SALE.get(row['place'], 0),
    ):
        with x.inside('atlist'):
            for name, number in ATTRIBUTES.items():
                low, high = span(row[name])
                if low:
                    x.add('attribute', atid=number, lower_value=low, high_value=high)
        with x.inside('pricelist'):
            if row['gold'] or row['dew'] or row['union']:
                x.add(
                    'attribute',
                    validperiod=row['days'],
                    curprice=row['gold'],
                    exprice=0,
                    kestuprice=row['dew'],
                    auctecoin=0,
                    cdevote=row['union'],
                )


def union_store(x):
    with x.inside('cpropsslist'):
        for row in table('union'):
            x.add('props', pcate=row['category'], pframe=row['frame'], placelevel=row['store'])


def smelted_pairs():
    for row in table('smelts'):
        ((source, _),), ((product, _),) = goods_list(row['source']), goods_list(row['product'])
        yield source, product


def smelts(x):
    with x.inside('smelts'), x.inside('smelt', formulapframe=5):
        for source, product in smelted_pairs():
            x.add('s', str='%d,%d' % source, spcate=product[0], spframe=product[1])


def maps(x):
    with x.inside('maps'):
        for row in table('maps'):
            x.add('map', mapid=row['mapid'], mapname=x.text(row), dlevel=row['dlevel'], type=row['type'])


def suits(x):
    with x.inside('suits'):
        for suit in table('suits'):
            with x.inside(
                'suit',
                stid=suit['suit'],
                stname=x.text(suit),
                stdesc=x.text(suit, 'text'),
                skid1=suit['skill'],
                sttype=suit['type'],
            ):
                with x.inside('suitcontents'):
                    for position, ((category, frame), _) in enumerate(goods_list(suit['parts']), 1):
                        x.add('suitcontent', position=position, pcate=category, pframe=frame)
                with x.inside('suitattributes'):
                    for worn, name, value in bonuses(suit):
                        x.add('suitattribute', num=worn, atid=ATTRIBUTES[name], value=value)


def skills(x):
    with x.inside('skilleffects'):
        for row in table('effects'):
            x.add(
                'skilleffect',
                secode=row['effect'],
                sename=x.text(row),
                condition=row['when'],
                target=row['target'],
                porn=row['good'],
                computemode=row['percent'],
                lasttime=row['turns'],
                lasttype=row['unit'],
            )
    with x.inside('skills'):
        for row in table('skills'):
            x.add(
                'skill',
                skid=row['skill'],
                secode=row['effect'],
                skname=x.text(row),
                skdesc=x.text(row, 'text'),
                skrate=row['chance'],
                addvalue=row['value'],
            )


def exchange(x):
    offers = table('exchange')
    items = {number_of(row): row for row in table('goods')}
    with x.inside('exchangeprop'):
        for row in offers:
            ((given, count),) = goods_list(row['gives'])
            x.add(
                'prop',
                propid=row['offer'],
                pcate=given[0],
                pframe=given[1],
                isbind=row['bound'],
                quantity=count,
                validperiod=row['days'],
                mpaddvalue=rolled(items[given]),
            )
    needs = [(row['offer'], *need) for row in offers for need in goods_list(row['needs'])]
    with x.inside('exchangeneed'):
        for number, (offer, (category, frame), count) in enumerate(needs, 1):
            x.add('need', id=number, propid=offer, pcate=category, pframe=frame, quantity=count)


def rolled(item):
    """Attributes of a given item, halfway in its ranges, in the order of an owned item's text."""
    if item['category'] >= 15:
        return ''
    order = 'attack', 'defence', 'agility', 'damage', 'luck', 'armour', 'health'
    return '|'.join(str(sum(span(item[name])) // 2) for name in order)


def missions_in_company(goals):
    guides = {row['code']: row['guide'] for row in table('actions')}
    bosses = {row['stage'] for row in table('stages') if row['kind'] == 'boss'}
    for goal in goals:
        if guides[goal['action']] in IN_COMPANY or goal['action'] == 172 and goal['frame'] in bosses:
            yield goal['mission']


def missions(x):
    goals = table('goals')
    later, behind_all = set(missions_in_company(goals)), len(table('levels'))
    with x.inside('missiondefine'):
        for row in table('missions'):
            with x.inside(
                'mission',
                mtype=row['type'],
                msid=row['mission'],
                msname=x.text(row),
                msdesc=x.text(row, 'text'),
                experience=row['exp'],
                excertificate=0,
                cdevote=row['union'] or 0,
                currency=row['gold'],
                hot=0,
                missionlevel=row['level'] + (behind_all if row['mission'] in later else 0),  # its place in the list
            ):
                with x.inside('submissionids'):
                    for place, goal in enumerate((g for g in goals if g['mission'] == row['mission']), 1):
                        x.add(
                            'submissionid',
                            smsid=place,
                            actioncode=goal['action'],
                            target=x.text(goal) + ('' if x.language == 'zh' else ' '),  # the count follows
                            pcate=goal['category'],
                            pframe=goal['frame'],
                            times=goal['times'],
                            isdel=goal['taken'],
                        )
                with x.inside('missionprizes'):
                    for sex, column in enumerate(('prizes', 'boys', 'girls')):
                        for (category, frame), count in goods_list(row[column]):
                            prize = dict(pcate=category, pframe=frame, validperiod=0, quantity=count, mgender=sex)
                            x.add('missionprize', **prize)


def stages(x):
    kinds, rows = {row['kind']: row for row in table('kinds')}, table('stages')
    waves = [role for role in roles() if 'wave' in role]
    with x.inside('copylist'):
        for city in 1, 2, 3:
            with x.inside('copy', cpid=city), x.inside('details'):
                for row in (row for row in rows if row['city'] == city):
                    stage(x, row, kinds[row['kind']], [role for role in waves if role['stage'] == row['stage']])


def stage(x, row, kind, coming):
    def in_all(wave):  # the last ones that come together are as many as the first
        return -(-wave['count'] // wave['at_once']) * wave['at_once']

    with x.inside(
        'detail',
        cpdtlid=row['stage'],
        difficulty=row['difficulty'],
        stage=row['number'],
        mapid=row['map'],
        powertips=row['minutes'],
        passcondition=x.text(kind, 'win'),
        failcondition=x.text(kind, 'lose'),
        tasktips=x.text(kind, 'tip'),
        taskcontent=sum(in_all(role['wave']) for role in coming if role['hit']) or 1,
    ):
        with x.inside('roles'):
            for role in coming:
                wave = role['wave']
                x.add(
                    'role',
                    roleid=role['role'],
                    qty=wave['count'],
                    produce_cd=wave['rest'],
                    produce_num=wave['at_once'],
                    bornpoints=wave['points'],
                )


def monsters(x):
    with x.inside('roleinfos'):
        for row in roles():
            with x.inside(
                'roleinfo',
                roleid=row['role'],
                rolename=x.text(row),
                spiece_type=row['species'],
                roledesc=x.text(row, 'text'),
                blood=row['blood'],
                isBoss=row['boss'],
                remake=row['model'],
                influ_through=row['hit'],
                attack_type=row['reach'],
                attack_dist=row['distance'],
                max_move=row['move'],
                width=row['width'],
                height=row['height'],
            ):
                with x.inside('ats'):
                    for name in 'defence', 'attack', 'agility', 'luck', 'armour', 'damage':
                        x.add('at', value=row[name])


def document(language):
    x = Xml(language)
    with x.inside('data'):
        for part in levels, goods, union_store, smelts, maps, suits, skills, exchange, missions, stages, monsters:
            part(x)
    return str(x)


def guide(language):
    """The steps that lead a player to what a mission asks for."""
    x, steps = Xml(language), table('guide')
    with x.inside('guide'):
        for row in (row for row in table('actions') if row['guide']):
            x.line(f"<!-- {row['counts']} -->")
            with x.inside('mission'):
                x.line(f"<code>{row['code']}</code>")
                for step in (step for step in steps if step['guide'] == row['guide']):
                    x.add('guide', step=step['step'], lang=x.text(step), compulsory=0, direction='UP')
    return str(x)
