#!/usr/bin/python3
"""Writes every XML table of the game, the loopback server's data and the list of files the tables name.

The source lists in resources/tables/ are described in the README there. Nothing is written when a row names something
that doesn't exist or breaks a rule: each fault is one line, and the exit code is 1.
"""
import argparse
import itertools
import json
import re
import struct
import sys
from pathlib import Path
from xml.sax.saxutils import escape, quoteattr

SOURCE = Path(__file__).resolve().parents[2] / "resources" / "tables"

PROP, SILVER, GOLD = 2, 5, 6  # reward types
ROLE_REWARDS = {"经验": 3, "银币": SILVER, "元宝": GOLD, "威望": 7, "体力": 8, "军令": 10}
NATIONS = {1: "qun", 2: "wei", 3: "shu", 4: "wu"}
FRAGMENT = 10  # a general's fragment is the item of ten times his code

faults = []


def fault(where, text):
    faults.append(f"{where}: {text}")


# ---- reading the lists ----------------------------------------------------------------------------------------------


class Row(dict):
    """One line of a list, by column; `where` names it in faults."""

    def __init__(self, columns, cells, where):
        super().__init__(zip(columns, cells))
        self.where = where
        if len(cells) != len(columns):
            fault(where, f"{len(cells)} columns in place of {len(columns)}")
            self.update({c: "" for c in columns[len(cells) :]})

    def __getattr__(self, name):
        return self[name]

    def num(self, name):
        try:
            return int(self[name])
        except ValueError:
            fault(self.where, f"{name} is no number: {self[name]!r}")
            return 0


def lines(name):
    for number, line in enumerate((SOURCE / name).read_text(encoding="utf-8").splitlines(), 1):
        if line.strip() and not line.startswith("# "):
            yield f"{name}:{number}", line


def cells(line):
    return [c.strip() for c in line.split("|")]


def rows(name):
    found = lines(name)
    columns = cells(next(found)[1])
    return [Row(columns, cells(line), where) for where, line in found]


# ---- writing XML ----------------------------------------------------------------------------------------------------


def node(tag, attributes=None, *children):
    """An element. Children are elements or one text."""
    inside = "".join(children)
    head = tag + "".join(f" {k}={quoteattr(str(v))}" for k, v in (attributes or {}).items())
    return f"<{head}>{inside}</{tag}>" if inside else f"<{head}/>"


class Output:
    def __init__(self):
        self.tables = {}
        self.art = {}

    def table(self, name, found, root="root"):
        body = "\n".join(found)
        self.tables[name] = f'<?xml version="1.0" encoding="utf-8"?>\n<{root}>\n{body}\n</{root}>\n'

    def file(self, name, kind, label="", /, **hints):
        """Notes a file that the game will ask for because a table names it."""
        self.art.setdefault(name, [kind, label] + [f"{k}={v}" for k, v in hints.items()])
        return name


out = Output()

# ---- what other lists refer to --------------------------------------------------------------------------------------


class World:
    """All things that have a name."""

    def __init__(self):
        self.assists = {r.name: r for r in rows("assists.txt")}
        self.skills = {r.name: r for r in rows("skills.txt")}
        self.players = self.fighters("generals.txt")
        self.soldiers = self.fighters("enemies.txt")
        self.twins = [dict(g, code=g["code"] + 5100, skill=g["skill"] + 5000) for g in self.players]
        self.enemies = {g["name"]: g for g in self.twins + self.soldiers}
        self.generals = {g["name"]: g for g in self.players}
        self.items = {r.name: r for r in rows("items.txt")}
        self.effects = {r.name: r for r in rows("effects.txt")}
        self.system, self.server = {}, {}
        into = self.system
        for where, line in list(lines("system.txt"))[1:]:
            if line.strip() == "server":
                into = self.server
                continue
            key, value, _ = cells(line)
            into[key] = float(value) if "." in value else int(value)
        self.curves = {r.name: compile(r.formula, r.where, "eval") for r in rows("curves.txt")}
        self.ranks = rows("ranks.txt")
        self.moves = rows("moves.txt")
        for r in self.moves:
            if r.who not in ("all", "near", "far") and r.who not in self.enemies:
                fault(r.where, f"nobody is called {r.who}")
        self.top = self.system["role_level_max"]
        self.stages = {}  # code -> stage, filled by dungeon()

    def fighters(self, name):
        found = []
        for r in rows(name):
            skill, assist = self.skills.get(r.skill), self.assists.get(r.assist)
            if not skill or not assist:
                fault(r.where, f"no skill {r.skill} or {r.assist}")
                continue
            g = {k: r[k] for k in ("res", "name", "reach", "weapon", "armour", "description", "sex", "strip")}
            g.update({k: r.num(k) for k in ("code", "kind", "power", "health", "agility")})
            g["skill"] = skill.num("code") + (5000 if name == "enemies.txt" else 0)
            g["assist"] = 4100 + assist.num("no")
            found.append(g)
        return found

    def curve(self, name, value):
        return eval(self.curves[name], {"min": min, "max": max, "L": value, "n": value})

    def item(self, name, where):
        """The code of an item or a general's fragment."""
        if name in self.items:
            return self.items[name].num("code")
        if name.endswith("碎片") and name[:-2] in self.generals:
            return self.generals[name[:-2]]["code"] * FRAGMENT
        fault(where, f"nothing is called {name}")
        return 0

    def reward(self, text, where, level=0, types=None):
        """`银币×500 兵法卷轴×2` as a list of (type, code, count)."""
        text = re.sub(r"\{(.+?)\}", lambda m: str(eval(m[1], {"L": level, "min": min, "max": max})), text)
        found = []
        for part in text.split():
            name, _, count = part.partition("×")
            if not count.lstrip("-").isdigit():
                fault(where, f"{part} has no count")
                continue
            if name in ROLE_REWARDS:
                found.append((ROLE_REWARDS[name], 0, int(count)))
            else:
                found.append((PROP, self.item(name, where), int(count)))
        if types and any(kind not in types for kind, _, _ in found):
            fault(where, f"only rewards of type {types} may stand here: {text}")
        if len({(k, c) for k, c, _ in found}) != len(found):
            fault(where, f"the same thing twice: {text}")
        return found

    def attributes(self, g, level, grade):
        """What the game computes for a general (single precision shares, as there)."""
        rank = self.ranks[grade]
        total, weight = level * rank.num("points"), g["power"] + g["health"] + g["agility"]
        single = lambda x: struct.unpack("f", struct.pack("f", x))[0]
        share = lambda base: int(single(single(total * base) / weight) + 0.5)
        health, power = share(g["health"]), share(g["power"])
        return {
            "power": g["power"] + power + rank.num("power"),
            "health": g["health"] + health + rank.num("health"),
            "agility": g["agility"] + total - health - power + rank.num("agility"),
        }


def reward_nodes(found):
    return [node("item", {"rewardType": t, "rewardCode": c, "rewardCnt": n}) for t, c, n in found]


def drawn(found):
    """What the client draws from: the last of several never comes, so that one stands twice."""
    return found + found[-1:] if len(found) > 1 else found


def reward_json(found):
    return [{"type": t, "code": c, "count": n} for t, c, n in found]


# ---- generals and skills --------------------------------------------------------------------------------------------


def general_tables(world):
    everyone = sorted(world.players + world.soldiers + world.twins, key=lambda g: g["code"])
    if len({g["code"] for g in everyone}) != len(everyone):
        fault("generals.txt", "a code stands twice")
    required = {3002, 3003, 3005, 1001, 1006, 1007, 1010, 2003, 2004, 2007, 3001, 4009, 5312}
    for code in required - {g["code"] for g in everyone}:
        fault("generals.txt", f"the game needs general {code}")
    keys = ("code", "name", "type", "power", "health", "agility", "skillCode", "defaultAssistSkill", "description")
    out.table(
        "general.xml",
        [
            node("general", dict(zip(keys, (g["code"], g["name"], g["kind"], g["power"], g["health"], g["agility"],
                                            g["skill"], g["assist"], g["description"]))))
            for g in everyone
        ],
    )
    out.table(
        "allGenerals.xml",
        [node("general", {"name": g["name"], "code": g["code"], "skillCode": g["skill"]}) for g in everyone],
    )
    for g in world.players:
        nation = NATIONS[g["code"] // 1000]
        look = {"code": g["code"], "nation": nation, "kind": g["kind"], "sex": g["sex"], "weapon": g["weapon"]}
        out.file(f"technical{g['code']}.png", "skill-icon", skill_name(world, g["skill"]), **look)
    for g in world.players + world.soldiers:
        nation = NATIONS.get(g["code"] // 1000, "enemy")
        look = {"code": g["code"], "nation": nation, "kind": g["kind"], "sex": g["sex"], "weapon": g["weapon"],
                "armour": g["armour"]}
        out.file(f"avatar_{g['res']}.png", "avatar", g["name"], **look)
        out.file(f"generalcar_{g['res']}.png", "portrait", g["name"], **look)
        out.file(f"jn_tc_{g['res']}.mp3", "voice", g["name"], sex=g["sex"])
        if g["code"] < 5000:
            out.file(f"shang_zhen_{g['res']}.mp3", "voice", g["name"], sex=g["sex"])
        if g["strip"] == "1":
            skill = next(r for r in world.skills.values() if r.num("code") == g["skill"])
            out.file(f"skill_avatar_{g['res']}.png", "strip-face", g["name"], **look)
            out.file(f"skill_name_bk_{nation}.png", "strip-back", "", nation=nation)
            out.file(f"skill_name_{skill.res}.png", "strip-name", skill.name, nation=nation)
        fighter(world, g, look)


POSES = {"await": 4, "move": 4, "hit": 2, "cheer": 4, "charge": 3, "attack": 5, "skill": 5, "throw": 5, "spell": 5,
         "guard": 3, "stance": 4, "brace": 2}  # with the number of their pictures
FRAME = re.compile(r"(!?)([a-z]+)(\d)(?::([\d.]+))?")
MOVE_OFFSETS = {"guan_yu": 50}  # his skill would end right on top of his target
OWN_MISSILES = {"dian_wei": "ji", "zhu_rong": "fei_dao", "zhou_yu": "huo"}  # near fighters who throw their skill


def fighter(world, g, look):
    """The animation file of a fighter. Its frames lie in the sheet of the same name."""
    res, far = g["res"], g["reach"] == "far"
    sheet = f"{res}_0.plist"
    out.file(sheet, "sheet", g["name"], **look)
    out.file(f"{res}.xml", "table", g["name"])

    def own(r):
        """The frames of a line of moves.txt, and the place of the main one."""
        found, main = [], len(r.frames.split())
        for word in r.frames.split():
            m = FRAME.fullmatch(word)
            if not m or not 1 <= int(m[3]) <= POSES.get(m[2], 0):
                fault(r.where, f"no frame {word}")
                continue
            main = len(found) if m[1] else main
            name = out.file(f"{res}_{m[2]}_{m[3]}.png", "frame", g["name"], sheet=sheet, pose=m[2],
                            step=f"{m[3]}/{POSES[m[2]]}", **look)
            found.append(node("frame", {"value": name} | ({"time": m[4]} if m[4] else {})))
        return found, main

    def shared(pose, count, into):
        return [node("frame", {"value": out.file(f"{pose}_{i}.png", "frame", sheet=into, pose=pose, step=f"{i}/{count}")})
                for i in range(1, count + 1)]

    # How far his skill knocks back goes by its damage.
    damage = next((float(v) for e, v, _ in EFFECT.findall(world.skills[skill_name(world, g["skill"])].effects)
                   if e == "damage"), 0)
    hits = {"commonattack": node("hit", None, *shared(f"shou_ji_{g['weapon']}", 4, "war_share.plist")),
            "technicalattack": node("hit", {"power": (damage >= 1.5) + (damage >= 1.9)},
                                    *shared("shou_ji_ji_neng", 4, "war_share.plist"))}
    body = []
    for name, r in {r.list: r for r in world.moves if r.who in ("all", g["reach"], g["name"])}.items():
        found, main = own(r)
        body.append(node(name, {"main": main}, node("attack", None, *found), hits[name]) if name in hits
                    else node(name, None, *found))
    if far:
        body.append(node("paoshewu_pu", None, *shared(f"pao_{g['weapon']}", 1, "pao_she_wu_0.plist")))
    if far or res in OWN_MISSILES:
        missile = f"pao_{OWN_MISSILES.get(res, g['weapon'])}_ji"
        body.append(node("paoshewu_ji", None, *shared(missile, 1, "pao_she_wu_0.plist")))
    out.file(f"gj_{g['weapon']}_{g['armour']}.mp3", "sound")
    root = node("fighter", {"attack": int(far), "sex": g["sex"], "move_offset": MOVE_OFFSETS.get(res, 0),
                            "skill_show": "true" if g["strip"] == "1" else "false", "show_bk_type": look["nation"],
                            "yi_fu_type": g["armour"], "wu_qi_type": g["weapon"]}, *body)
    out.tables[f"{res}.xml"] = f'<?xml version="1.0" encoding="utf-8"?>\n{root}\n'


def skill_name(world, code):
    return next((n for n, r in world.skills.items() if r.num("code") == code % 5000), "")


EFFECT = re.compile(r"(\w+):([\d.]+)(?:\+([\d.]+))?")


def skill_tables(world):
    found, sheet, server = [], [], []
    for r in world.skills.values():
        effects = EFFECT.findall(r.effects)
        for i in range(len(effects)):
            if "{%d}" % i not in r.upgrade:
                fault(r.where, f"the upgrade text lacks {{{i}}}")
        upgrade = re.sub(r"\{(\d)\}", r"|\1|", r.upgrade)
        for code in (r.num("code"), r.num("code") + 5000):  # the second is the enemies' form
            children = [node("effect", {"code": "skill_trigger_pro", "valPer": 0, "valPerAdd": 0, "valFixed": r.chance,
                                        "valFixedAdd": r.step})]
            children += [node("effect", {"code": e, "valPer": v, "valPerAdd": s or 0, "valFixed": 0, "valFixedAdd": 0})
                         for e, v, s in effects]
            found.append(node("skill", {"skillCode": code, "skillType": r.kind, "skillName": r.name,
                                        "skillDesc": r.description, "upgradeDesc": upgrade}, *children))
            sheet.append((code, r.res, r.name))
            server.append({"code": code, "res": r.res, "name": r.name, "kind": r.num("kind"),
                           "chance": float(r.chance), "chanceStep": float(r.step),
                           "effects": [{"code": e, "value": float(v), "step": float(s or 0)} for e, v, s in effects]})
    for a in world.assists.values():
        for grade in range(1, 6):
            code, value = 4000 + 100 * grade + a.num("no"), float(a.value) * grade
            found.append(node("skill", {"skillCode": code, "skillType": 3, "skillName": a.name,
                                        "skillDesc": re.sub(r"\{0\}", f"{value * 100:.0f}%", a.upgrade),
                                        "upgradeDesc": re.sub(r"\{0\}", "|0|", a.upgrade)},
                              node("effect", {"code": a.effect, "valPer": f"{value:.3f}", "valPerAdd": a.step,
                                              "valFixed": 0, "valFixedAdd": 0})))
            sheet.append((code, a.res, a.name))
            server.append({"code": code, "res": a.res, "name": a.name, "kind": 3, "chance": 1, "chanceStep": 0,
                           "effects": [{"code": a.effect, "value": round(value, 4), "step": float(a.step)}]})
            out.file("skill2%02d.png" % ((code - 4000) % 100), "skill-icon", a.name)
    out.table("skill.xml", found)

    everyone = sorted(world.players + world.soldiers + world.twins, key=lambda g: g["code"])
    buffs = rows("buffs.txt")
    cell = lambda text: node("Cell", None, node("Data", {"Type": "String"}, escape(str(text))))
    line = lambda values: node("Row", None, *map(cell, values))
    sheets = [
        ("武将编码", [(g["code"], g["res"], g["name"]) for g in everyone]),
        ("武将技能编码", sorted(sheet)),
        ("buff编码", [(b.code, b.res, b.name) for b in buffs]),
    ]
    out.table(
        "codeMap.xml",
        [node("Settings", {"version": 1})]
        + [node("Worksheet", {"Name": name}, node("Table", None, line(("编码", "资源", "名称")), *map(line, data)))
           for name, data in sheets],
        "Workbook",
    )

    # Battle effects
    known = {r.res for r in world.skills.values()}
    handlers = set("gui_cai ju_dun jian_dun shou_hu yi_ji shan_yan yao_shu han_lu heng_sao shen_fu ling_fu e_zhan "
                   "fu_chou kuang_bao ku_rou ben_xi xian_ji wu_shuang ba_zhen wu_sheng shen_qiang qing_cheng luo_shen "
                   "du_gu xian_shu".split())
    for res in sorted(handlers - known):
        fault("skills.txt", f"the playback has a show for {res} that no skill uses")
    found = []
    for r in rows("battle_effects.txt"):
        if r.skill not in known:
            fault(r.where, f"no skill {r.skill}")
        found.append(node("skill", {"code": r.skill, "res": r.skill, "gong_ji": r.attack, "sou_ji": r.hit}))
        name = next((s.name for s in world.skills.values() if s.res == r.skill), "")
        sheet = out.file(f"skill_{r.skill}_0.plist", "sheet", name)
        # 寒露 plays the storm of 妖术 too, and loads no sheet but its own.
        field = "war_share.plist" if r.skill == "yao_shu" else sheet
        for kind, count, into, pose in (("gj", r.num("attack"), field, r.skill), ("sj", r.num("hit"), sheet, "effect")):
            for i in range(1, count + 1):
                out.file(f"{r.skill}_{kind}_{i}.png", "frame", sheet=into, pose=pose, skill=r.skill, step=f"{i}/{count}")
    for s in world.skills.values():
        if re.search("damage|heal", s.effects) and s.res not in {r.skill for r in rows("battle_effects.txt")}:
            fault(s.where, "a skill that strikes or heals needs a row in battle_effects.txt")
    out.table("war_skill_config.xml", found)
    out.table("skill_atk_te_xiao_config.xml",
              [node("skill", {"code": "heng_sao", "res": "heng_sao", "shang_num": 0, "shang_begin": 0, "xia_num": 0,
                              "xia_begin": 0})])
    keep, tips = [], []
    for b in buffs:
        keep.append(node("buff", {"code": b.res, "res": b.res, "num": b.frames}))
        tips.append(node("buff", {"code": b.res, "type": "ZENG_YI" if b.good == "1" else "JIAN_YI"},
                         *(node("tip", None, t) for t in b.tips.split())))
        out.file(f"buff_icon_{b.res}.png", "buff-icon", b.name, good=b.good)
        for t in b.tips.split():
            out.file(f"{t}.png", "tip", b.name, good=b.good)
        for i in range(1, b.num("frames") + 1):
            out.file(f"keep_buff_{b.res}_{i}.png", "frame", sheet="keep_buff_0.plist", pose="buff", buff=b.res,
                     step=f"{i}/{b.frames}")
    out.table("keep_buff_config.xml", keep)
    out.table("buff_tips_config.xml", tips)
    out.table("effect.xml", [node("effect", {"effectCode": r.code, "effectName": r.name, "continueCount": r.count,
                                             "effectVal": r.value}) for r in world.effects.values()])
    for r in world.effects.values():
        if not 0 < r.num("count") <= 127:
            fault(r.where, "a buff lasts 1 to 127 times")
    return server


def growth_tables(world):
    levels = range(1, world.top + 1)
    cap = lambda level: min(world.top, int(level * 1.5 + 0.5))  # battles compute the same
    roles = []
    for level in levels:
        value = {k: int(world.curve(f"role.{k}", level)) for k in ("exp", "maxExp", "maxTongbi", "estateMax", "lineupMax")}
        roles.append({"lv": level, **value, "generalsLevMax": cap(level), "uplevelRewardCode": 8000 + level})
    if roles[0]["lineupMax"] != 3 or any(r["lineupMax"] > 9 for r in roles):
        fault("curves.txt", "role.lineupMax must be 3 at level 1 and never above 9")
    out.table("gameRoleCfg.xml", [node("role", r) for r in roles])
    exp = [{"lv": n, "exp": int(world.curve("general.exp", n))} for n in levels]
    out.table("generalsCfg.xml", [node("general", r) for r in exp])
    names = ("generalsLevel", "color", "baseProperty", "randomProperty", "needPatch", "powerAdd", "healthAdd",
             "agilityAdd", "needVcurrency")
    ranks = [dict(hierarchyLevel=i, **dict(zip(names, map(int, r.values())))) for i, r in enumerate(world.ranks)]
    out.table("hierarchyCfg.xml", [node("rank", r) for r in ranks])
    for n, r in enumerate(ranks):
        out.file(f"v1_tongyong_touxiangkuang_{n}.png", "card-frame", "", quality=r["color"])
        out.file(f"v1_tongyong_dengjiyuan_0{n + 1}.png", "level-badge", "", quality=r["color"])
    # Tables that only have to load
    stars = ("zeroStar", "oneStar", "twoStar", "threeStar", "fourStar", "fiveStar")
    out.table("generalCardCfg.xml", [node("card", {"cardLevel": n, **{s: n * (i + 1) for i, s in enumerate(stars)}})
                                     for n in range(1, 6)])
    out.table("decomposesGeneralCardCfg.xml",
              [node("card", {"hierarchyLevel": n, "warcraftBook": 2 * n}) for n in range(1, len(ranks))])
    groups = {}
    for g in world.players:
        groups.setdefault(g["code"] // 1000, []).append(node("general", {"code": g["code"]}))
    out.table("initGeneralsConf.xml", [node("group", {"group": n}, *found[:3]) for n, found in groups.items()])
    return {"roleLevels": roles, "generalLevels": exp, "ranks": ranks}


# ---- items, rewards, draws ------------------------------------------------------------------------------------------


def item_tables(world):
    found, server = [], []
    needed = {1001, 1002, 1003, *range(1005, 1011), 1101, 1201, 1203, 1204, *range(2001, 2005), 2011, 2021, 2031, 4001,
              4011, 4021, 4031, 4041, 4051, *range(4101, 4106), 5001, 9001, 9002, 9003, *range(9011, 9015)}
    for code in needed - {r.num("code") for r in world.items.values()}:
        fault("items.txt", f"the game needs item {code}")
    not_used = {1001, 1002, 1201, 1203, 1204, 2011, 2021, 2031}
    every = [dict(r) for r in world.items.values()]
    for r in world.items.values():
        code = r.num("code")
        use = 1 if code == 5001 else 0 if code in not_used or r.type != "道具" else 2
        if r.num("use") != use:
            fault(r.where, f"use must be {use}")
        out.file(f"props{code}.png", "prop", r.name, quality=r.quality, type=r.type)
    for g in world.players:
        quality = min(4, 1 + (g["power"] + g["health"] + g["agility"] - 29) // 2)
        every.append({"code": g["code"] * FRAGMENT, "name": g["name"], "type": "碎片", "quality": max(1, quality),
                      "sale": 50, "score": 0, "use": 0, "description": f"集齐足够的碎片，可招募或突破{g['name']}。"})
    for r in every:
        if r["type"] not in ("道具", "碎片", "材料") or not 0 <= int(r["quality"]) <= 4:
            fault("items.txt", f"{r['name']}: type or quality")
        found.append(node("item", {"code": r["code"], "name": r["name"], "type": r["type"],
                                   "description": r["description"], "salePrice": r["sale"], "score": r["score"],
                                   "quality": r["quality"], "useType": r["use"]}))
        server.append({"code": int(r["code"]), "name": r["name"], "type": r["type"], "quality": int(r["quality"]),
                       "salePrice": int(r["sale"]), "score": int(r["score"]), "useType": int(r["use"])})
    out.table("resConfig.xml", found)
    by_type = {}
    for r in world.items.values():
        by_type.setdefault(r.type, []).append(node("item", {"code": r.code, "iscanuse": int(r.use != "0")}))
    out.table("packClass.xml", [node("class", {"name": t}, *found) for t, found in by_type.items()])
    out.table("technical.xml", [
        node("technical", {"code": s.code, "name": s.name}, *(node("text", None, escape(t)) for t in
             (s.name, s.upgrade.split("{")[0] or s.name, s.description, "战斗中自动发动")))
        for s in list(world.skills.values())[:12]])
    return server


def reward_tables(world, stage_rewards):
    rewards = {}
    for where, line in lines("rewards.txt"):
        codes, text = cells(line)
        first, _, last = codes.partition("..")
        for code in range(int(first), int(last or first) + 1):
            level = code - int(first) + (1 if first == "8001" else 0)
            rewards[code] = world.reward(text, where, level, (PROP, SILVER, GOLD))
    for code in range(8001, 8001 + world.top):
        if len(rewards.get(code, ())) != 3:
            fault("rewards.txt", f"the level-up reward {code} needs three things")
    for code in range(6001, 6008):
        if len(rewards.get(code, ())) != 1:
            fault("rewards.txt", f"the card of the daily gift {code} shows one thing")
    if len(rewards.get(7040, ())) != 4:
        fault("rewards.txt", "7040 fills four slots")
    rewards.update(stage_rewards)
    out.table("rewardCfg.xml", [
        node("reward", {"rewardCode": code},
             *(node("item", {"detailCode": c, "detailNum": n, "detailType": t}) for t, c, n in found))
        for code, found in sorted(rewards.items())])
    return rewards


def achievement_tables(world):
    found, server, current = [], [], None
    for r in rows("achievements.txt"):
        items = world.reward(r.reward, r.where)
        if r.title == "豪华大餐":
            if any(kind == PROP for kind, _, _ in items):
                fault(r.where, "the feast gives no things: the game grants nothing itself")
            hours = world.system["time_reward_continue"]
            if hours % 60:
                fault("system.txt", "time_reward_continue must be whole hours")
            times = [node("time", {"min": f"{h}:00", "max": f"{h + hours // 60}:00"})
                     for h in (world.system["time_reward_am"], world.system["time_reward_pm"])]
            image = out.file("chengjiu_feast.png", "achievement", r.title)
            found.append(node("main", {"code": r.code, "type": r.kind, "title": r.title, "image": image}, *times,
                              node("reward", {"content": r.text}, *reward_nodes(items))))
            server.append({"code": r.num("code"), "kind": r.num("kind"), "feast": True,
                           "steps": [{"need": 1, "reward": reward_json(items)}]})
            continue
        if r.code:
            image = out.file(f"chengjiu_{r.code}.png", "achievement", r.title)
            current = {"code": r.num("code"), "kind": r.num("kind"), "steps": []}
            head = {"code": r.code, "type": r.kind, "title": r.title, "image": image}
            steps = []
            found.append((head, steps))
            server.append(current)
        steps.append(node("step", {"needNum": r.need, "content": r.text}, *reward_nodes(items)))
        current["steps"].append({"need": r.num("need"), "reward": reward_json(items)})
    found = [f if isinstance(f, str) else node("main", f[0], *f[1]) for f in found]
    by_code = {a["code"]: a for a in server}
    shape = {1000: (0, 14), **{c: (1, 1) for c in range(1001, 1013)}}
    for code, (kind, steps) in shape.items():
        a = by_code.get(code)
        if not a or a["kind"] != kind or len(a["steps"]) != steps:
            fault("achievements.txt", f"{code} must be of kind {kind} with {steps} steps")
    for code in [*range(2001, 2010), 3001, 3002, 3003]:
        if by_code.get(code, {}).get("kind") != 2:
            fault("achievements.txt", f"{code} must be of kind 2")
    out.table("AchievementCfg.xml", [node("config", {"isAutoClrearUserXMLAfterStartGame": "false"}), *found])
    return server


def first_wins(stages, achievements):
    """The result of a fight shows two things: those that come with a first win take the places of drops."""
    steps = next((a["steps"] for a in achievements if a["code"] == 1000), [])
    for stage, step in zip(stages, steps):
        gifts = [r["code"] for r in step["reward"] if r["type"] == PROP]
        stage["gifts"] = len(gifts)
        drops = [r["code"] for r in stage["drops"]][: max(0, 2 - len(gifts))]
        if len(gifts) > 2 or set(gifts) & set(drops):
            fault("achievements.txt", f"the first win of {stage['name']} brings two things at most, each once")


def draw_tables(world):
    """Silk bags, tavern, black market."""
    enemies = sorted(g["code"] for g in world.soldiers + world.twins)
    excluded = [node("general", {"code": c, "value": 0}) for c in enemies[:-1]]  # the last one is the filler
    bags, shares = {}, {}
    for r in rows("silk_bags.txt"):
        kind, _, grade = r.gives.partition(" ")
        if kind == "general":
            row = node("row", {"name": r.name, "value": grade, "type": "general", "probability": r.share}, *excluded)
        else:
            items = [(world.item(n, r.where), int(count)) for n, count in re.findall(r"(\S+?)×(\d+)", r.gives)]
            if len(items) < 3:
                fault(r.where, "at least three things")
            if 10070 in dict(items):
                fault(r.where, "祝融碎片 has no source of this kind")
            row = node("row", {"name": r.name, "value": 0, "type": "prop", "probability": r.share},
                       *(node("item", {"code": c, "value": n}) for c, n in drawn(items)))
        bags.setdefault(r.bag, []).append(row)
        shares[r.bag] = shares.get(r.bag, 0) + r.num("share")
    if any(s != 100 for s in shares.values()) or len(bags) != 2:
        fault("silk_bags.txt", f"two bags whose shares add up to 100, not {shares}")
    out.table("mysteryGiftLowCfg.xml", [node("bag", {"no": n}, *found) for n, found in bags.items()])

    found, total, generals = [], 0, []
    source = list(lines("tavern.txt"))[1:]
    for where, line in source:
        c = cells(line)
        if c[0] == "generals":
            for name in c[1].split():
                if name not in world.generals:
                    fault(where, f"no general {name}")
                else:
                    generals.append(world.generals[name]["code"])
            continue
        total += int(c[1])
        if int(c[1]) in (53, 59):
            fault(where, "a share of 53 or 59 counts one less")
        rewards = [node(f"reward{i}", None, *reward_nodes(world.reward(t, where))) for i, t in enumerate(c[3:], 1)]
        if len(rewards) != 5:
            fault(where, "five rewards")
        found.append(node("group", {"discribe": c[0], "pic_name": out.file(c[2], "reel", c[0]), "random": c[1]}, *rewards))
    if total != 100 or cells(source[0][1])[0] != "武将碎片":
        fault("tavern.txt", "shares add up to 100, and 武将碎片 comes first")
    if 1007 in generals:
        fault("tavern.txt", "祝融 isn't a guest of the tavern")
    out.table("GropRandom.xml", found)
    out.table("GropWuJiang.xml", [node("general", {"number": i, "code": c}) for i, c in enumerate(generals, 1)])

    found, goods, classes, payments = [], [], {}, set()
    for number, r in enumerate(rows("black_market.txt"), 1):
        (_, code, count), = world.reward(r.thing, r.where)
        (currency, _, price), = world.reward(r.price, r.where, types=(SILVER, GOLD))
        price = price * r.num("sale") // 10
        if code == 10070:
            fault(r.where, "祝融碎片 isn't sold here")
        values = {"No": number, "Position": r["class"], "Code": code, "Name": r.thing.partition("×")[0], "Count": count,
                  "Gold": price if currency == GOLD else 0, "Silver": price if currency == SILVER else 0, "Rand": 100,
                  "Discount": r.sale, "Method": currency, "Order": number}
        found.append(node("good", None, *(node(k, None, escape(str(v))) for k, v in values.items())))
        classes[r["class"]] = classes.get(r["class"], 0) + 1
        payments.add(currency)
        goods.append({"no": number, "code": code, "count": count, "currency": currency, "price": price})
    if sorted(classes) != list("123456") or min(classes.values()) < 2 or len(payments) != 2:
        fault("black_market.txt", "two goods or more in each class 1 to 6, for both currencies")
    out.table("blackProps.xml", found)
    return {"tavernGenerals": generals, "blackMarket": goods}


# ---- dungeon --------------------------------------------------------------------------------------------------------


def dungeon_tables(world):
    chapters = rows("chapters.txt")
    stages, rewards, drops_of, server = [], {}, {}, []
    number, chapter = 0, None
    for r in rows("stages.txt"):
        if r.chapter != chapter:
            if chapter is not None and number != 18:
                fault(r.where, f"chapter {chapter} has {number} stages in place of 18")
            chapter, number = r.chapter, 0
        number += 1
        code = 110000 + (r.num("chapter") - 1) * 10000 + 100 + number
        if r.limit not in ("3", "5", "10"):
            fault(r.where, "limit is 3, 5 or 10")
        drops = world.reward(r.drops, r.where, types=(PROP,))
        if len(drops) > 4 or any(c == 10070 for _, c, _ in drops):
            fault(r.where, "four drops at most, 祝融碎片 not among them")
        rewards[code] = drops
        level, grade = r.num("level"), r.num("grade")
        fighters, places = [], set()
        for place, name, leader in re.findall(r"(\d)([^\s!]+)(!?)", r.enemies):
            g = world.enemies.get(name)
            if not g or place in places or place == "0":
                fault(r.where, f"no enemy {name}, or cell {place} is taken")
                continue
            places.add(place)
            own_grade = grade if leader else max(0, grade - 1)
            share = world.curve("enemy.leader" if leader else "enemy.hero" if g["code"] >= 6000 else "enemy.common", level)
            share *= r.num("strength") / 100
            base = {k: max(1, int(v * share)) for k, v in world.attributes(g, level, own_grade).items()}
            s = world.system
            fighters.append({
                "name": name, "generalsCode": g["code"], "fskillcode": g["skill"], "sSkillCode": g["assist"],
                "level": level, "hierarchy": own_grade, "postion": int(place), **base,
                "attack": int(base["power"] * s["attack_val"]), "crit": max(1, int(base["power"] * s["crit_val"])),
                "blood": int(base["health"] * s["blood_val"]), "defense": int(base["health"] * s["defense_val"]),
                "speed": int(base["agility"] * s["speed_val"]), "dodge": max(1, int(base["agility"] * s["dodge_val"])),
            })
        if not 1 <= len(fighters) <= 5:
            fault(r.where, "one to five enemies")
        stage = {
            "code": code, "name": r.name, "desc": r.description, "attackMax": r.num("limit"),
            "gameroleExp": int(world.curve("stage.exp", level)), "needMilitary": r.num("orders"), "rewardCode": code,
            "vCurrency": int(world.curve("stage.silver", level)), "resetCost": int(world.curve("stage.resetCost", level)),
        }
        texts = {"targetTitle1": "战斗胜利", "targetTitle2": "阵亡不超过1人", "targetTitle3": "无人阵亡",
                 "oneTarget": "战斗胜利", "twoTarget": "战斗胜利且阵亡不超过1人", "threeTarget": "战斗胜利且无人阵亡"}
        stages.append(node("stage", stage | texts, *(node("general", f) for f in fighters)))
        world.stages[code] = r.name
        server.append(stage | {"enemies": fighters, "drops": reward_json(drops)})
    if number != 18:
        fault("stages.txt", f"the last chapter has {number} stages")
    count = int(chapter)
    out.table("monsterCfg.xml", stages)
    out.table("chaptersInfo.xml", [node("chapter", {"chaNO": c.title}) for c in chapters[:count]])
    for n in range(1, count + 1):
        out.file(f"fuben_chapter{n}.csb", "layout", chapters[n - 1].title)
    chests, texts = [], []
    if len(chapters) != 8:
        fault("chapters.txt", "eight chapters")
    for n, c in enumerate(chapters, 1):
        columns = [c["chest 18"], c["chest 36"], c["chest 54"]]
        chests.append([reward_json(world.reward(t, c.where)) for t in columns])
        texts.append(node("chapter", {"chapter": n, **{f"numStr{i}": t for i, t in enumerate(columns, 1)}}))
    out.table("challengeRewards.xml", texts)
    return rewards, {"stages": server, "chapters": [c.title for c in chapters[:count]], "chests": chests}


# ---- the street -----------------------------------------------------------------------------------------------------

WAYS = {"north": (0, -1), "south": (0, 1), "west": (-1, 0), "east": (1, 0)}
HOUSE_SIZES = {"estate": (180, 180), "building": (304, 240)}  # as pictures/from_tables.txt draws them
LIVERIES = {1: "green", 2: "blue", 3: "purple"}  # by its kind: the colour of its name plate and its tile of road
SCENERY = ".,^$@!&=*%?~+"


def tile_middle(x, y):
    """In a street's scene, which counts from a window in the middle of the map."""
    return 568 + (x - y) * 64, 768 - (x + y) * 32


def street_scene(street):
    """The tile map, the houses tagged with their codes, and on each estate's tile of road the holder of its flag."""
    scene = ["node -", f"  node - tag 9{street['no']}10 at -392 -160", "    map - tiles 15 15 128 64"]
    for letter, b in street["buildings"].items():
        if "at" not in b:
            continue
        (column, row), code = b["at"], b["code"]
        width, height = HOUSE_SIZES["building" if code < 9000 else "estate"]
        x, y = tile_middle(column, row)
        scene.append(f"  sprite house{code} tag {code} at {x} {y + height // 2 - width // 4 - 4} picture {b['picture']}")
        if code > 9000:
            x, y = tile_middle(*b["door"])
            scene.append(f"  node - tag {code + 1} at {x} {y}")
    return "\n".join(scene) + "\n"


def street_ground(street, behind_gate):
    """The picture under the scene: all of the map but the houses with a code."""
    marks = {}
    for letter, b in street["buildings"].items():
        marks.update({letter.lower(): b["sign"], f"{letter.lower()}_livery": LIVERIES[b["kind"]]})
    out.file(f"9{street['no']}00.png", "street", behind_gate, street=street["no"], plan="/".join(street["map"]), **marks)


def street_tables(world):
    streets, where = [], ""
    for where, line in lines("streets.txt"):
        c = cells(line)
        if c[0] == "street":
            streets.append({"no": int(c[1]), "name": c[2], "exit": [int(x) for x in c[3].split()], "map": [],
                            "buildings": {}, "where": where})
        elif len(c) == 1:
            if len(line) != 15:
                fault(where, "a row of the map has 15 tiles")
            streets[-1]["map"].append(line)
        else:
            keys = ("code", "name", "picture", "kind", "sign", "text")
            streets[-1]["buildings"][c[0]] = dict(zip(keys, [int(c[1]), c[2], c[3], int(c[4]), c[5], c[6]]))
    taken, server = set(), []
    for s in streets:
        grid = {(x, y): t for y, line in enumerate(s["map"]) for x, t in enumerate(line) if t not in SCENERY}
        if len(s["map"]) != 15:
            fault(s["where"], "a map has 15 rows")
        roads = {p: t for p, t in grid.items() if not t.isupper() or t == "X"}
        buildings, server_buildings = [], []
        for p, t in grid.items():
            if not t.isupper() or t == "X":
                continue
            b = s["buildings"].get(t)
            if not b or p == (0, 0) or t.lower() not in roads.values():
                fault(s["where"], f"building {t} has no row, no road, or stands on tile 0, 0")
                continue
            codes = set(range(b["code"], b["code"] + 3)) if b["code"] > 9000 else {b["code"]}
            if codes & taken:
                fault(s["where"], f"code {b['code']} is taken (a flag needs the next two)")
            taken |= codes
            # Only behind its road does a house leave that in view.
            doors = [d for d in ((p[0], p[1] + 1), (p[0] + 1, p[1])) if roads.get(d) == t.lower()]
            if not doors:
                fault(s["where"], f"building {t} must stand above or left of its road")
                continue
            b["at"], b["door"] = p, doors[0]
            look = {"street": s["no"], "livery": LIVERIES[b["kind"]], **({"turned": 1} if doors[0][0] > p[0] else {})}
            kind = "building" if b["code"] < 9000 else "estate"
            buildings.append(node("building", {"code": b["code"], "name": b["name"], "x": p[0], "y": p[1],
                                               "png": out.file(b["picture"], kind, b["name"], **look),
                                               "isCanclick": "true"}, node("text", None, escape(b["text"]))))
        out.table(f"building{s['no']}.xml", buildings)
        found = []
        for (x, y), t in sorted(roads.items(), key=lambda r: (r[0][1], r[0][0])):
            near = {n: (x + dx, y + dy) for n, (dx, dy) in WAYS.items()}
            links = {n: p for n, p in near.items() if p in roads}
            if len(links) < 2 and t != "X":
                fault(s["where"], f"the road ends at {x}, {y}: a throw may lead back to its tile")
            b = s["buildings"].get(t.upper()) if t.islower() else None
            event = int(t) if t.isdigit() else 0
            # The way round the ring, or along a side street; a flag beside a house turns with it.
            if "east" in links or "west" in links:
                direction = "东" if y <= 7 else "西"
            else:
                direction = "南" if x > 7 else "北"
            leads = s["exit"] if t == "X" else [0, 0, 0]
            found.append(node("road", {"x": x, "y": y, "direction": direction, "buildType": b["kind"] if b else 0,
                                       "nextStreetID": leads[0], "nextStreetX": leads[1], "nextStreetY": leads[2],
                                       "buildID": b["code"] if b else 0, "evenType": event},
                              *(node(n, {"x": links[n][0], "y": links[n][1]} if n in links else {"x": "", "y": ""})
                                for n in WAYS)))
            if event:
                out.file(f"dirEvent{event}.png", "event-icon", "", kind=event)
            if b and b["code"] > 9000:
                server_buildings.append({"code": b["code"], "name": b["name"], "type": b["kind"], "x": x, "y": y})
        out.table(f"road{s['no']}.xml", found)
        kinds = {t for t in roads.values() if t.isdigit()}
        if kinds != set("123456"):
            fault(s["where"], "events 1 to 6 must all stand on the street")
        second = sorted(roads, key=lambda p: (p[1], p[0]))[1]
        if roads[second] != "#":
            fault(s["where"], "the second road tile is where a lost piece lands: it must be plain road")
        server.append({"no": s["no"], "name": s["name"], "start": second, "estates": server_buildings,
                       "roads": len(roads)})
    for s in streets:
        target = next((o for o in streets if o["no"] == s["exit"][0]), None)
        x, y = s["exit"][1:]
        if not target or target["map"][y][x] in SCENERY or target["map"][y][x].isupper():
            fault(s["where"], "the exit leads to no road")
            continue
        street_ground(s, target["name"])
        out.tables[f"map{s['no']}.json"] = street_scene(s)
        out.tables[f"map{s['no']}.csb"] = "panel -\n"  # its being there opens the exits to this street
    names = [(s["no"], s["name"]) for s in streets] + [(90, "繁华街区")]
    out.table("streetINfo.xml", [node("street", {"no": n, "name": t}) for n, t in names])
    economy = [{"estateType": r.num("kind"), "occupyTime": r.num("hours"), "levyCoefficient": float(r.levy),
                "gainCoefficient": r.num("silver")} for r in rows("estates.txt")]
    out.table("economyCfg.xml", [node("estate", e) for e in economy])
    out.table("tiledmap2_NPC.xml", [
        node("walker", {"delayPerUnit": 0.12, "speedPix": 40, "offsetX": 0, "offsetY": 0, "x": 3, "y": 7, "type": 1,
                        "shadowX": 10, "shadowY": 0},
             *(node("point", {"x": x, "y": 7, "offsetX": 0, "offsetY": 0, "delaytime": 2},
                    *(node("frame", None, out.file(f"npc_xing_ren_{i}.png", "walker", "行人", step=f"{i}/4"))
                      for i in range(1, 5))) for x in (8, 3)))])
    event_table(world)
    return {"streets": server, "economy": economy}


def event_table(world):
    groups, top, events = {}, {}, []
    for r in rows("street_events.txt"):
        group, share = r.num("group"), r.num("share")
        first = top.get(group, 0) + 1
        top[group] = first + share - 1
        reward, buff, icon = r.reward, world.effects.get(r.reward), None
        if buff:
            kind, count, code = 9, buff.num("count"), buff.num("code")
            icon = out.file(f"props{code}.png", "event-buff", buff.name, good=int(buff.num("value") > 0))
            if not 2101 <= code <= 2503:
                fault(r.where, f"{reward} is no street buff")
            words = ["XX", "YY"] if group in (4, 5) else ["XX"]  # only those two change the attack
            if any(word not in t for t in r.text.split(" / ") for word in words):
                fault(r.where, f"each text needs {' and '.join(words)}")
        else:
            (kind, code, count), = world.reward(reward, r.where, types=(PROP, SILVER, GOLD))
            icon = {SILVER: "suodeyinbi.png", GOLD: "yuanbao.png"}.get(kind, f"props{code}.png")
            if kind == PROP and (count != 1 or code >= 10000):
                fault(r.where, "one thing from the item list")
        out.file(icon, "icon", r.name)
        texts = [t.strip() for t in r.text.split(" / ")]
        number = 100 * group + len(groups.get(group, [])) + 1
        groups.setdefault(group, []).append(
            node("event", {"code": number, "minProb": first, "maxProb": top[group], "num": count, "buffcode": code,
                           "title": out.file(r.picture, "event-picture", r.name), "propFile": icon, "name": r.name,
                           "confirmType": kind}, *(node("text", None, escape(t)) for t in drawn(texts))))
    if top != {1: 999, 2: 99, 3: 99, 4: 99, 5: 99, 6: 99}:
        fault("street_events.txt", f"six groups whose shares add up to 999 and 99, not {top}")
    out.table("codeContent.xml", [node("group", {"type": g}, *found) for g, found in groups.items()])


# ---- the rest -------------------------------------------------------------------------------------------------------


def price_tables(world):
    keys = ("rechargeCount", "daMobility", "dayMilitary", "dayReset", "dayExchange", "levyInc", "robberyInc",
            "estateInc", "superRun", "superWine")
    vip = [{"vipLv": n, **dict(zip(keys, map(int, r.values()))), "vipLvCode": 7000 + n, "vipWeekCode": 7020 + n}
           for n, r in enumerate(rows("vip.txt"))]
    if len(vip) != 16:
        fault("vip.txt", "levels 0 to 15")
    out.table("vipConfig.xml", [node("vip", r) for r in vip])
    cards = [{"mouth_times": n, "m_lv": r.num("level"), "reward": r.num("gold"), "up_exp": r.num("up"),
              "time_exp": r.num("growth")} for n, r in enumerate(rows("month_card.txt"))]
    if len(cards) != 5 or cards[-1]["up_exp"] != -1:
        fault("month_card.txt", "five rows, the last with -1")
    out.table("mouthCfg.xml", [node("card", r) for r in cards])

    def prices(curve, count):
        return [int(world.curve(curve, n)) for n in range(1, count + 1)]

    exchange = prices("exchange.gold", max(r["dayExchange"] for r in vip))
    estate = prices("estate.gold", world.system["buy_estate_max"] + max(r["estateInc"] for r in vip))
    for name, found in (("currencyCfg.xml", exchange), ("estateBuyCfg.xml", estate)):
        out.table(name, [node("price", {"buyCount": n, "costVal": p}) for n, p in enumerate(found, 1)])
    asked = set("attack_val crit_val blood_val defense_val speed_val dodge_val role_level_max gamerole_mobility_max "
                "gamerole_military_max gamerole_mobility_time gamerole_military_time drink_site_cost buy_estate_max "
                "friend_count_max succinct_cost pt_kit_price pt_free_time pt_free_max gj_kit_price gj_free_time "
                "ten_pt_kit_price ten_gj_kit_price time_reward_am time_reward_pm time_reward_continue".split())
    if asked != set(world.system):
        fault("system.txt", f"too many or missing: {asked ^ set(world.system)}")
    out.table("systemConfig.xml", [node("config", {"configKey": k, "configValue": v}) for k, v in world.system.items()])
    offers = []
    for n, r in enumerate(rows("shop.txt"), 1):
        offer = {"id": n, "tab": r.tab, "sale": r.num("sale"), "limit": r.num("limit"), "seconds": r.num("hours") * 3600}
        if r.tab == "道具类":
            (currency, _, price), = world.reward(r.price, r.where, types=(SILVER, GOLD))
            offer.update(kind=2, code=world.item(r.thing, r.where), currency=1 if currency == SILVER else 2, price=price)
        else:
            offer.update(kind=3 if r.tab == "财宝类" else 1, code=r.num("thing"), currency=3, price=r.num("price"))
        offers.append(offer)
    if sum(o["tab"] == "财宝类" for o in offers) > 5:
        fault("shop.txt", "five treasures at most")
    return {"vip": vip, "monthCards": cards, "exchangeGold": exchange, "shop": offers}


def seal_tables(world):
    attributes = {"crit": 1, "attack": 2, "defence": 3, "life": 4, "speed": 5}
    # What each effect loses when so many generals stand on one seal.
    losses = [round(min(0.8, 0.1 * max(0, n - 1)), 1) for n in range(10)]
    use_silver = int(world.curve("seal.silver", 1))
    rates = [node("less", {"num": n, "rate": loss}) for n, loss in enumerate(losses) if loss]
    marks = [node("settings", {"use_silver": use_silver}, *rates)]
    unlocks, server = [], []
    for n, r in enumerate(rows("seals.txt"), 1):
        if world.item(r.material, r.where) != 4100 + n:
            fault(r.where, f"the material of seal {n} is item {4100 + n}")
        effects = [(attributes[k], int(v)) for k, v in (e.split(":") for e in r.effects.split())]
        needs = [({"level": 1, "stage": 2, "silver": 3}[k], int(v)) for k, v in (e.split(":") for e in r.needs.split())]
        if effects[0][0] != n or sum(k == 3 for k, _ in needs) != 1:
            fault(r.where, f"its first effect must be the {n}. kind, and one need silver")
        for kind, value in needs:
            if kind == 2 and value not in world.stages:
                fault(r.where, f"no stage {value}")
        marks.append(node("seal", {"type": n}, *(node("effect", {"type": k, "data": v}) for k, v in effects)))
        unlocks.append(node("seal", {"type": n}, *(node("need", {"type": k, "value": v}) for k, v in needs)))
        server.append({"type": n, "material": 4100 + n, "needs": needs, "effects": effects})
    out.table("mint-mark.xml", marks)
    out.table("mint-mark_unlock.xml", unlocks)
    materials = [int(world.curve("seal.materials", n)) for n in range(1, 20)]
    out.table("markLv.xml", [node("level", {"markLv": n, "materialNum": m}) for n, m in enumerate(materials, 1)])
    return {"seals": server, "sealLosses": losses, "sealMaterials": materials, "sealSilver": use_silver}


# What the guide asks newGuide.xml for.
GUIDE_KEYS = """1 打开锦囊前,第一个锦囊,第二个锦囊,关闭锦囊|2 布阵前,武将训练,点击属性,一键调点,调点结束|3 通关副本
|4 通关副本,领取结束,进入街区|5 通关副本|6 通关副本,洗炼被动|7 通关副本,武将突破|8 通关副本,使用药剂|9 酒馆介绍,轮盘说明
|10 黑市介绍,黑市说明|11 驿站介绍|12 进入校场,校场报名,校场膜拜|13 事件介绍,遥控傻子|14 过路打劫|15 过路霸占|16 过路交费
|17 关闭街区,点击布阵tab"""


def lead_tables(world):
    found = []
    for n, r in enumerate(rows("unlocks.txt")):
        code = r.num("opens")
        if (code not in world.stages) if n not in (5, 6, 7) else not 1 <= code <= world.top:
            fault(r.where, f"{code} opens nothing")
        key = f"通关{code // 10000 - 10}-{code % 100}" if code in world.stages else f"主公{code}级"
        found.append(node("function", {"no": n, "unlock_code": code, "name": r.name},
                          node("cfg", None, f"{key}后开启{r.name}")))
    if len(found) != 9:
        fault("unlocks.txt", "nine features")
    out.table("functionLock.xml", found)
    guides, keys = {}, set()
    for where, line in lines("guide.txt"):
        number, key, face, text = cells(line)
        keys.add((number, key))
        entry = (("value", text), ("face_image", out.file(face, "face")), ("description", key))
        guides.setdefault(int(number), []).append(node("content", None, *(node(k, None, escape(v)) for k, v in entry)))
    asked = set()
    for part in GUIDE_KEYS.replace("\n", "").split("|"):
        number, _, names = part.partition(" ")
        asked |= {(number, name) for name in names.split(",")}
    if keys != asked:
        fault("guide.txt", f"too many or missing: {sorted(keys ^ asked)}")
    out.table("newGuide.xml", [node("guide", {"id": n, "description": f"引导{n}"}, *c) for n, c in sorted(guides.items())])


def word_tables(world, vip):
    part = lambda text, color, end=False: node(
        "part", {"name": "", "is_return": str(end).lower(), "type": 1, "color": color},
        node("text", {"font_size": 20, "font_name": "zhunyuan.ttf"}, escape(text)))

    def parts(line):
        runs = [(c or "321801", t) for c, t in
                (re.match(r"(?:\{(\w+):)?([^}]*)\}?$", p).groups() for p in re.split(r"(\{.+?\})", line) if p)]
        return [part(t, c, i == len(runs) - 1) for i, (c, t) in enumerate(runs)]

    entries = {}
    for where, line in lines("texts.txt"):
        if line.startswith("= "):
            key, width, height = line[2:].split()
            entries[key] = (width, height, [])
        else:
            entries[key][2].extend(parts(line))
    for r in vip:
        n = r["vipLv"]
        text = [f"{{8B1A1A:VIP{n}特权}}", f"每日可购买体力{{1F6B2A:{r['daMobility']}次}}，购买军令{{1F6B2A:{r['dayMilitary']}次}}",
                f"每日可兑换银币{{1F6B2A:{r['dayExchange']}次}}，重置副本{{1F6B2A:{r['dayReset']}次}}"]
        if r["levyInc"]:
            text.append(f"房产收益提高{{1F6B2A:{r['levyInc']}%}}，打劫收益提高{{1F6B2A:{r['robberyInc']}%}}")
        entries[f"vipDec{n}"] = (560, 200, [p for line in text for p in parts(line)])
    out.table("richTextCfg.xml", [
        node(key, {"vertical_space": 6, "return_space": 6, "max_width": w, "max_height": h}, *found)
        for key, (w, h, found) in entries.items()])

    names = [line.split() for _, line in lines("names.txt")]
    longest = sum(max(map(len, group)) for group in names[:3])
    if len(names) != 4 or longest > 5:
        fault("names.txt", f"three lists of parts with five characters at most together ({longest}), then the bad words")
    out.table("role_nameCfg.xml", [node("names", {"name": ",".join(drawn(group))}) for group in names[:3]])
    every = "\n".join(map("".join, itertools.product(*names[:3])))
    for word in names[3]:
        if word in every:
            fault("names.txt", f"a random name may hold {word}")
    out.table("badword.xml", [node("word", {"value": w}) for w in names[3]])

    speakers = {g["name"]: g["res"] for g in world.players}
    talk = []
    for r in rows("talk.txt"):
        if r.speaker and r.speaker not in speakers:
            fault(r.where, f"no general {r.speaker}")
        talk.append(node("talk", {"name": speakers.get(r.speaker, ""), "isEnemy": "true" if r.enemy == "1" else "false",
                                  "time": r.time}, escape(r.line)))
    out.table("battle_talk.xml", [node("battle", {"code": 110100, "file_name": "110100"}, *talk)])
    out.file("110100.atk", "report", "教学战斗")
    settings = rows("settings.txt")
    if len(settings) != 7:
        fault("settings.txt", "seven settings")
    out.table("configFile.xml", [node("config", dict(r)) for r in settings])


def game_tables(world):
    """Post house and arena."""
    items, bands, end, run = [], [], 0, {}
    columns, parts = 6, {"bands": 3, "run": 2}  # a part's name stands alone, above rows of so many columns
    for where, line in list(lines("post_house.txt"))[1:]:
        c = cells(line)
        if len(c) == 1 and c[0] in parts:
            columns = parts[c[0]]
        elif len(c) != columns:
            fault(where, f"{len(c)} columns in place of {columns}")
        elif columns == 2:
            run[c[0]] = c[1]
            if not re.fullmatch(r"-?\d+(\.\d+)?", c[1]):
                fault(where, f"{c[0]} is no number: {c[1]!r}")
        elif columns == 6:
            name, picture, kind, tries, lift, silver = c
            reward = node("reward", None, *reward_nodes([(SILVER, 0, int(silver))])) if silver != "0" else ""
            items.append(node(f"Item{len(items) + 1}", {
                "className": name, "imageName": out.file(picture, "runner", kind), "type": kind, "count": tries,
                "yoffset": lift}, *([reward] if reward else [])))
        else:
            low, _, high = c[0].partition("..")
            if int(low) != end:
                fault(where, "the bands leave a gap")
            end = int(high) + 1
            bands.append(node(f"Distance{len(bands) + 1}", {"min": low, "max": high, "distanceRate": c[1]},
                              node("reward", None, *reward_nodes(world.reward(c[2], where)))))
    start, speed = ["FirstBlockAppeareM"], ["meter", "beginSecond", "subSecond", "minSecond"]
    if wrong := set(run) ^ {*start, *speed}:
        fault("post_house.txt", f"too many or missing: {wrong}")
    out.table("PostHouse.xml", [
        node("Items", {k: run.get(k) for k in start}, *items),
        node("Player", None, node("SubSpeed", {k: run.get(k) for k in speed})),
        node("GameEnd", None, *bands)])
    arena = [cells(line) for _, line in lines("arena.txt")][1:]
    value = dict(arena)
    low, high = value["open"].split()
    silver = lambda n: node("item", {"rewardType": SILVER, "rewardCode": 0, "rewardCnt": n})
    bets = [v.split() for k, v in arena if k == "bet"]
    out.table("Arena.xml", [
        node("apply", None, node("applyTime", {"min": low, "max": high}), node("applyNeed", None, silver(value["fee"]))),
        node("beginTime", None, *(node("time", {"week": d, "hour": value["hour"]}) for d in value["days"].split())),
        node("bet", None, *(node(f"betNeed{i}", {"rewardRate": rate}, silver(price)) for i, (price, rate) in
                            enumerate(bets, 1)))])
    if len(bets) != 2:
        fault("arena.txt", "two bets")
    return {"arena": {"bets": [[int(p), float(r)] for p, r in bets]}}


def rivals(world):
    found = []
    for r in rows("rivals.txt"):
        places = r.formation.split()
        if len(places) != 9 or any(n != "-" and n not in world.generals for n in places):
            fault(r.where, "nine cells, each with a general or -")
            continue
        found.append({"name": r.name, "sex": r.num("sex"), "figure": r.num("figure"), "level": r.num("level"),
                      "grade": r.num("grade"), "estate": r.num("estate"), "dogs": r.num("dogs"), "message": r.message,
                      "formation": [0 if n == "-" else world.generals[n]["code"] for n in places]})
    return found


def gift_tables(world, rewards):
    """Small tables that nothing but their readers asks for."""
    names = {r.num("code"): r.name for r in world.items.values()}
    names.update({g["code"] * FRAGMENT: g["name"] for g in world.players})
    gifts = [rewards[6000 + day][0] for day in range(1, 8)]
    out.table("sevenGifts.xml", [node("gift", {"name": names[c], "code": c, "count": n, "type": t}) for t, c, n in gifts])
    nested = ""
    for day in range(7, 0, -1):
        nested = node(f"day{day}", None, node("data", None, *reward_nodes(rewards[6000 + day])), *([nested] if nested else []))
    out.table("SignIn.xml", [node("begin", {"year": 2015, "month": 1, "day": 1, "time": "0:00"}), nested])
    out.table("level_up_gift.xml", [node("gift", {"plv": n, "shangpu": 1, "shangzhen": 3, "wujianglv": n},
                                         *reward_nodes(rewards[8000 + n])) for n in (5, 10, 15)])
    out.table("Formula.xml", [node("row", {"id": 1, "title": "战力"}, node("formula", {"formula": "attack*2+level"}),
                                   node("formula", {"formula": "(attack+defense)*level/10"}))])


def main():
    global SOURCE
    options = argparse.ArgumentParser(description=__doc__)
    options.add_argument("--out", required=True, type=Path, help="folder for the XML tables")
    options.add_argument("--server", type=Path, help="file for the loopback server's data")
    options.add_argument("--names", type=Path, help="file for the names of all resources the tables ask for")
    options.add_argument("--lists", type=Path, default=SOURCE, help="folder of the source lists")
    options = options.parse_args()
    SOURCE = options.lists

    world = World()
    general_tables(world)
    server = {"skills": skill_tables(world)}
    server.update(growth_tables(world))
    stage_rewards, dungeon = dungeon_tables(world)
    server.update(dungeon)
    server["items"] = item_tables(world)
    rewards = reward_tables(world, stage_rewards)
    server["rewards"] = {str(c): reward_json(r) for c, r in sorted(rewards.items())}
    server["achievements"] = achievement_tables(world)
    first_wins(server["stages"], server["achievements"])
    server.update(draw_tables(world))
    server.update(street_tables(world))
    server.update(price_tables(world))
    server.update(seal_tables(world))
    server.update(game_tables(world))
    server["rivals"] = rivals(world)
    lead_tables(world)
    word_tables(world, server["vip"])
    gift_tables(world, rewards)
    server["generals"] = sorted(world.players + world.soldiers + world.twins, key=lambda g: g["code"])
    server["effects"] = [{"code": r.num("code"), "name": r.name, "count": r.num("count"), "value": r.num("value")}
                         for r in world.effects.values()]
    server["system"] = world.system
    server["settings"] = world.server

    if faults:
        print("\n".join(faults), file=sys.stderr)
        return 1
    options.out.mkdir(parents=True, exist_ok=True)
    for name, text in out.tables.items():
        (options.out / name).write_text(text, encoding="utf-8")
    if options.server:
        options.server.write_text(json.dumps(server, ensure_ascii=False, indent=1) + "\n", encoding="utf-8")
    if options.names:
        found = ("\t".join([name, *map(str, about)]) for name, about in sorted(out.art.items()))
        options.names.write_text("\n".join(found) + "\n", encoding="utf-8")
    print(f"{len(out.tables)} tables, {len(out.art)} named files")
    return 0


if __name__ == "__main__":
    sys.exit(main())
