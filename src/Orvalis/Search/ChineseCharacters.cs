using System.Collections.Frozen;

namespace Orvalis.Search;

/// <summary>Finds simplified names for those who type traditional characters: 肱二頭肌 is 肱二头肌.</summary>
internal static class ChineseCharacters
{
    // Those that our names have, in the form to which Lower has brought them. One place in both texts is one character.
    private const string Traditional = "並乾亞佈併係俬俱個倫側傘傳傷傾儘內兩凱別則剋劍動勢匯區厭參叢單嘯噹嚥嚨嚮圍圓圖團"
        + "埰塊墜壓壺夾奧婦學宮實將對導層屬岡島峽崗巖帶幫幹庫弔張強彆彈彙後從徵恆恥態憶應懞"
        + "懸懼戶採換搆損搧摺撐擇擊擱擴攝數於昇時暈曏會條極榖構樑標樞樣樹橈橋橢橫檯欖歐殼毬"
        + "氣沖淚淺測準溝溫溼滯漿潤濕濾為無煙營爾牽狀獨現環產異當疊瘡癥癱發皺盞盡盤盧盪睪瞭"
        + "瞼稜種稱穀積穩窩竇箇節篩籠糰約紅紋級紮細終絃組結絡絨統絲經綜維網綵綿緊緒線緣緩縫"
        + "縮縱縴總織繞繩繫續纖羅聖聯聲聳聽脈脛脣腎腦腫腳腸膚膽臉臍臏臟臺與舊荳莖華菸萊葉著"
        + "蒼蓋蕩薦藉蘋蘭處蝸衝裡製襠覈見規視覺觀觸託記註誌語說調護讀讓豎負貴貼賁質跡跤蹟躍"
        + "軀車軟軸較載輪輸輻轉迴這連週進遊運過達遠選還邊鄰釋針釦鈍鈎銳鋤鋸錐錘錯錶鎖鎚鏈鐙"
        + "鐮長門閉開間閭閱闆闊闌關陞陰陽階際隨隱隻雙雞離靈靜鞏韋韌頂項頓頜頦頭頬頚顆額顎顏"
        + "顯顱顳顴颱飛飢養餓餘饑馬髏髒體髕髖髮鬆鬢鬥魚鱗鷹麤麵黃點齒齡齣齦齶龍龜竪";

    private const string Simplified = "并干亚布并系私具个伦侧伞传伤倾尽内两凯别则克剑动势汇区厌参丛单啸当咽咙向围圆图团"
        + "采块坠压壶夹奥妇学宫实将对导层属冈岛峡岗岩带帮干库吊张强别弹汇后从征恒耻态忆应蒙"
        + "悬惧户采换构损扇折撑择击搁扩摄数于升时晕向会条极谷构梁标枢样树桡桥椭横台榄欧壳球"
        + "气冲泪浅测准沟温湿滞浆润湿滤为无烟营尔牵状独现环产异当叠疮症瘫发皱盏尽盘卢荡睾了"
        + "睑棱种称谷积稳窝窦个节筛笼团约红纹级扎细终弦组结络绒统丝经综维网彩绵紧绪线缘缓缝"
        + "缩纵纤总织绕绳系续纤罗圣联声耸听脉胫唇肾脑肿脚肠肤胆脸脐膑脏台与旧豆茎华烟莱叶着"
        + "苍盖荡荐借苹兰处蜗冲里制裆核见规视觉观触托记注志语说调护读让竖负贵贴贲质迹交迹跃"
        + "躯车软轴较载轮输辐转回这连周进游运过达远选还边邻释针扣钝钩锐锄锯锥锤错表锁锤链镫"
        + "镰长门闭开间闾阅板阔阑关升阴阳阶际随隐只双鸡离灵静巩韦韧顶项顿颌颏头颊颈颗额颚颜"
        + "显颅颞颧台飞饥养饿余饥马髅脏体髌髋发松鬓斗鱼鳞鹰粗面黄点齿龄出龈腭龙龟竖";

    private static readonly FrozenDictionary<char, char> SimpleForms =
        Traditional.Zip(Simplified).ToFrozenDictionary(pair => pair.First, pair => pair.Second);

    public static string Simplify(string text) => text.Any(SimpleForms.ContainsKey)
        ? string.Concat(text.Select(character => SimpleForms.GetValueOrDefault(character, character)))
        : text;
}
